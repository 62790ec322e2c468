import { EmptyPage } from '@/shell';

const TeamRoute = () => <EmptyPage />;

export default TeamRoute;
