import { EmptyPage } from '@/shell';

const ReminderCheckRoute = () => <EmptyPage />;

export default ReminderCheckRoute;
