import { EmptyPage } from '@/shell';

const LeaderRoute = () => <EmptyPage />;

export default LeaderRoute;
