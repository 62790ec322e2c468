import { ScheduleScreen } from '@/schedule';
import { useScreenOrientation } from '@/shell';

const ScheduleRoute = () => {
  const { canTurn, enter } = useScreenOrientation();
  return <ScheduleScreen onEnterFullscreen={canTurn ? enter : undefined} />;
};

export default ScheduleRoute;
