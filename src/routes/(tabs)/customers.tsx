import { EmptyPage } from '@/shell';

const CustomersRoute = () => <EmptyPage />;

export default CustomersRoute;
