import { LeaderPage } from '@/team';

const LeaderRoute = () => <LeaderPage />;

export default LeaderRoute;
