import { PageStack } from '@/ui';

/** A day that is opened by its address has the list beneath it. */
export const unstable_settings = { initialRouteName: 'index' };

const DaysLayout = () => <PageStack />;

export default DaysLayout;
