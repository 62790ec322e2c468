import { router } from 'expo-router';
import { AccountFlow } from '@/account';

const AccountRoute = () => <AccountFlow initial="account" asPage onClose={router.back} />;

export default AccountRoute;
