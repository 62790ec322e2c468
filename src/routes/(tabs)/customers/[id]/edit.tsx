import { useLocalSearchParams } from 'expo-router';
import { EditCustomerPage } from '@/customers';

const EditCustomerRoute = () => {
  const { id, focus } = useLocalSearchParams<{ id: string; focus?: string }>();
  return <EditCustomerPage id={id} focus={focus} />;
};

export default EditCustomerRoute;
