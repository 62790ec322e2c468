import { useWindowDimensions } from 'react-native';
import { t } from '@/i18n';
import { Loading, Page, PageHeader } from '@/ui';
import { DayList } from '../list/DayList';
import { DaysHeader } from '../list/DaysHeader';
import { DayPage } from '../page/DayPage';
import { columnWidth } from './columnWidth';
import { DaysBanner } from './DaysBanner';
import type { DaysView } from './useDaysScreen';

/** One thing at a time: the list, the archive or a day's page. */
export const NarrowDays = ({ view }: { view: DaysView }) => {
  const width = columnWidth(useWindowDimensions().width);
  const { dayId, archived, ready } = view;
  const day = view.days.find(({ id }) => id === dayId);
  if (dayId !== undefined) {
    return (
      <Page>
        <PageHeader title={t('days.detail.title')} onBack={view.leave} />
        <DaysBanner view={view} />
        {!ready && <Loading />}
        {day && <DayPage view={view} day={day} width={width} />}
      </Page>
    );
  }
  return (
    <Page>
      {archived ? (
        <PageHeader title={t('days.archived.title')} onBack={view.closeArchive} />
      ) : (
        <DaysHeader view={view} />
      )}
      <DaysBanner view={view} />
      {ready ? <DayList view={view} archived={archived} width={width} /> : <Loading />}
    </Page>
  );
};
