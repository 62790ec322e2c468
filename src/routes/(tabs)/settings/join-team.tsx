import { t } from '@/i18n';
import { EmptyPage } from '@/shell';

const JoinTeamRoute = () => <EmptyPage title={t('me.team.join')} />;

export default JoinTeamRoute;
