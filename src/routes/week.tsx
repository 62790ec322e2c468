import { EmptyPage } from '@/shell';

const WeekRoute = () => <EmptyPage />;

export default WeekRoute;
