import { router, useLocalSearchParams } from 'expo-router';
import { AccountFlow } from '@/account';

const AccountPageRoute = () => {
  const { notice = '' } = useLocalSearchParams<{ notice?: string }>();
  return <AccountFlow key={notice} initial="methods" asPage initialNotice={notice} onClose={router.back} />;
};

export default AccountPageRoute;
