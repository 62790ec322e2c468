import { PageStack } from '@/ui';

/** A customer who is opened from another tab or by an address has the list beneath. */
export const unstable_settings = { initialRouteName: 'index' };

const CustomersLayout = () => <PageStack />;

export default CustomersLayout;
