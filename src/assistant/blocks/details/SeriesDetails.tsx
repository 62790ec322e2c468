import { View } from 'react-native';
import type { B2SeriesProgress } from '@/data/schemas';
import { t } from '@/i18n';
import { DetailRow } from '@/items';
import { usePreferences } from '@/preferences';
import { spacing } from '@/theme';
import { FieldLabel } from '@/ui';
import { seriesChangeText, seriesProgressText } from '../../presentation/cardWording';
import { shortDate } from '../../presentation/wording';
import { ShowAllControl } from '../ShowAllControl';
import { useShortList } from '../useShortList';

const SHOWN_AT_FIRST = 5;

interface SeriesDetailsProps {
  rule: string;
  series: B2SeriesProgress;
}

/** How a repeating item goes on, and which of its occurrences were changed. */
export const SeriesDetails = ({ rule, series }: SeriesDetailsProps) => {
  const { timeFormat } = usePreferences();
  const { past, left, changes } = series;
  const count = changes.length;
  const { shown, hidden, showAll } = useShortList(changes, SHOWN_AT_FIRST);
  return (
    <View style={{ marginBottom: spacing.xs }}>
      <FieldLabel>{t('ask.details.series')}</FieldLabel>
      <View style={{ marginTop: spacing.xs }}>
        <DetailRow icon="repeat" title={rule} value={seriesProgressText(past, left)} />
      </View>
      {count > 0 && (
        <>
          <FieldLabel>{t('ask.details.seriesChanges')}</FieldLabel>
          <View style={{ marginTop: spacing.xs }}>
            {[...shown.entries()].map(([place, change]) => (
              <DetailRow
                key={place}
                icon="calendar"
                title={shortDate(change.date)}
                value={seriesChangeText(change, timeFormat)}
              />
            ))}
          </View>
        </>
      )}
      {hidden > 0 && <ShowAllControl label={t('ask.details.showAllChanges', { count })} onPress={showAll} />}
    </View>
  );
};
