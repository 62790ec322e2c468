import { MeScreen } from '@/account';

const MeRoute = () => <MeScreen />;

export default MeRoute;
