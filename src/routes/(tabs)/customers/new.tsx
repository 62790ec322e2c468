import { useLocalSearchParams } from 'expo-router';
import { NewCustomerPage } from '@/customers';

const NewCustomerRoute = () => {
  const { name } = useLocalSearchParams<{ name?: string }>();
  return <NewCustomerPage name={name} />;
};

export default NewCustomerRoute;
