import { CustomerPage } from '@/customers';
import { useRouteTexts } from '@/shell';

const CustomerRoute = () => {
  const { id = '' } = useRouteTexts();
  return <CustomerPage id={id} />;
};

export default CustomerRoute;
