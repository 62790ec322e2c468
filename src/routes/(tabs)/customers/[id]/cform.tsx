import { useLocalSearchParams } from 'expo-router';
import { CformPage } from '@/customers';

const CformRoute = () => {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <CformPage id={id} />;
};

export default CformRoute;
