import { useLocalSearchParams } from 'expo-router';
import { ZolviChatScreen } from '@/assistant';

const ZolviRoute = () => {
  const { customerId, name } = useLocalSearchParams<{ customerId?: string; name?: string }>();
  return <ZolviChatScreen customerId={customerId} name={name} />;
};

export default ZolviRoute;
