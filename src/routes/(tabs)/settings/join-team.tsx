import { JoinTeamPage } from '@/team';

const JoinTeamRoute = () => <JoinTeamPage />;

export default JoinTeamRoute;
