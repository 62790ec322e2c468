import { ScheduleScreen } from '@/schedule';
import { useScreenOrientation } from '@/shell';

const ScheduleRoute = () => {
  const { enter } = useScreenOrientation();
  return <ScheduleScreen onEnterFullscreen={enter} />;
};

export default ScheduleRoute;
