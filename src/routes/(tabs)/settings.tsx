import { EmptyPage } from '@/shell';

const SettingsRoute = () => <EmptyPage />;

export default SettingsRoute;
