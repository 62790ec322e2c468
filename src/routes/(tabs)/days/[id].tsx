import { DaysScreen } from '@/days';
import { useRouteTexts } from '@/shell';

const DayRoute = () => {
  const { id = '', fromSchedule } = useRouteTexts();
  return <DaysScreen dayId={id} fromSchedule={fromSchedule === '1'} />;
};

export default DayRoute;
