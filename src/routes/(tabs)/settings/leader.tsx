import { t } from '@/i18n';
import { EmptyPage } from '@/shell';

const LeaderRoute = () => <EmptyPage title={t('me.team.leader')} />;

export default LeaderRoute;
