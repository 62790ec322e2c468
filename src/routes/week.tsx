import { ScheduleScreen } from '@/schedule';
import { useScreenOrientation } from '@/shell';

const WeekRoute = () => {
  const { exit } = useScreenOrientation();
  return <ScheduleScreen fullscreen onExitFullscreen={exit} />;
};

export default WeekRoute;
