import { router } from 'expo-router';
import { AccountFlow } from '@/account';

const AccountPageRoute = () => <AccountFlow initial="methods" asPage onClose={router.back} />;

export default AccountPageRoute;
