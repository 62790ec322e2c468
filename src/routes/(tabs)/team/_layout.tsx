import { PageStack } from '@/ui';

/** A member who is opened by an address has the team beneath. */
export const unstable_settings = { initialRouteName: 'index' };

const TeamLayout = () => <PageStack />;

export default TeamLayout;
