import { useRouteTexts } from '@/shell';
import { TeamMemberPage } from '@/team';

const TeamMemberRoute = () => {
  const { id = '' } = useRouteTexts();
  return <TeamMemberPage id={id} />;
};

export default TeamMemberRoute;
