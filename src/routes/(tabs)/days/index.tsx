import { useLocalSearchParams } from 'expo-router';
import { DaysScreen } from '@/days';

const DaysRoute = () => {
  const { day, at = '' } = useLocalSearchParams<{ day?: string; at?: string }>();
  return <DaysScreen reveal={day ? { id: day, at } : undefined} />;
};

export default DaysRoute;
