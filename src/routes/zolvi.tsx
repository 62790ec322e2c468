import { EmptyPage } from '@/shell';

const ZolviRoute = () => <EmptyPage />;

export default ZolviRoute;
