import { EmptyPage } from '@/shell';

const JoinTeamRoute = () => <EmptyPage />;

export default JoinTeamRoute;
