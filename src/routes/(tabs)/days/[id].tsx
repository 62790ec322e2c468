import { useLocalSearchParams } from 'expo-router';
import { DaysScreen } from '@/days';

const DayRoute = () => {
  const { id, fromSchedule } = useLocalSearchParams<{ id: string; fromSchedule?: string }>();
  return <DaysScreen dayId={id} fromSchedule={fromSchedule === '1'} />;
};

export default DayRoute;
