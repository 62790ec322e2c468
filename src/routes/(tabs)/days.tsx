import { EmptyPage } from '@/shell';

const DaysRoute = () => <EmptyPage />;

export default DaysRoute;
