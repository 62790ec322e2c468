import { EditCustomerPage } from '@/customers';
import { useRouteTexts } from '@/shell';

const EditCustomerRoute = () => {
  const { id = '', focus } = useRouteTexts();
  return <EditCustomerPage id={id} focus={focus} />;
};

export default EditCustomerRoute;
