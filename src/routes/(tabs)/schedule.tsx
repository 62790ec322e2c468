import { ScheduleScreen } from '@/schedule';

const ScheduleRoute = () => <ScheduleScreen />;

export default ScheduleRoute;
