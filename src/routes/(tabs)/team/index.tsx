import { TeamScreen } from '@/team';

const TeamRoute = () => <TeamScreen />;

export default TeamRoute;
