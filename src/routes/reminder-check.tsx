import { t } from '@/i18n';
import { EmptyPage } from '@/shell';

const ReminderCheckRoute = () => <EmptyPage title={t('reminderCheck.title')} />;

export default ReminderCheckRoute;
