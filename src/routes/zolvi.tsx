import { ZolviChatScreen } from '@/assistant';
import { useRouteTexts } from '@/shell';

const ZolviRoute = () => {
  const { customerId } = useRouteTexts();
  return <ZolviChatScreen customerId={customerId} />;
};

export default ZolviRoute;
