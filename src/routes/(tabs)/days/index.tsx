import { DaysScreen } from '@/days';
import { useRouteTexts } from '@/shell';

const DaysRoute = () => {
  const { day, at = '' } = useRouteTexts();
  return <DaysScreen reveal={day ? { id: day, at } : undefined} />;
};

export default DaysRoute;
