import { ReminderCheckPage } from '@/reminders';

const ReminderCheckRoute = () => <ReminderCheckPage />;

export default ReminderCheckRoute;
