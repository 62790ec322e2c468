import { useLocalSearchParams } from 'expo-router';
import { TeamMemberPage } from '@/team';

const TeamMemberRoute = () => {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <TeamMemberPage id={id} />;
};

export default TeamMemberRoute;
