import { EmptyPage } from '@/shell';

const ScheduleRoute = () => <EmptyPage />;

export default ScheduleRoute;
