import { PageStack } from '@/ui';

/** A page that is opened by its address has the first page beneath it. */
export const unstable_settings = { initialRouteName: 'index' };

const SettingsLayout = () => <PageStack />;

export default SettingsLayout;
