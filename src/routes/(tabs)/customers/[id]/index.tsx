import { useLocalSearchParams } from 'expo-router';
import { CustomerPage } from '@/customers';

const CustomerRoute = () => {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <CustomerPage id={id} />;
};

export default CustomerRoute;
