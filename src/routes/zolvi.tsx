import { t } from '@/i18n';
import { EmptyPage } from '@/shell';

const ZolviRoute = () => <EmptyPage title={t('zolvi.open')} />;

export default ZolviRoute;
