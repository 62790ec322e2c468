import { PrivacyPage } from '@/account';

const PrivacyRoute = () => <PrivacyPage />;

export default PrivacyRoute;
