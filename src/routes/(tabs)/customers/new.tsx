import { NewCustomerPage } from '@/customers';
import { useRouteTexts } from '@/shell';

const NewCustomerRoute = () => {
  const { name } = useRouteTexts();
  return <NewCustomerPage name={name} />;
};

export default NewCustomerRoute;
