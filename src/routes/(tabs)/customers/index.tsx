import { CustomersScreen } from '@/customers';

const CustomersRoute = () => <CustomersScreen />;

export default CustomersRoute;
