import { View } from 'react-native';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { Text, useLargeText } from '@/ui';
import { durationText } from '@/wording';
import { freeTopSpacing } from '../../presentation/agenda/agendaLabels';
import type { AgendaFreeRow } from '../../presentation/agenda/agendaRow';
import { timeRange } from '../../presentation/wording';
import { TIME_WIDTH } from './AgendaItem';

/** Time between the items of a day. */
export const AgendaFree = ({ row }: { row: AgendaFreeRow }) => {
  const { colors, timeFormat } = usePreferences();
  const isLarge = useLargeText();
  const time = timeRange(row.start, row.end, timeFormat);
  const length = durationText(row.minutes);
  const space = { paddingTop: freeTopSpacing(row.minutes), paddingBottom: 8 };
  if (isLarge) {
    return (
      <Text variant="bodySmall" tone="muted" style={space}>
        {t('ask.agenda.freeRow', { time, duration: length })}
      </Text>
    );
  }
  return (
    <View style={{ flexDirection: 'row', alignItems: 'center', gap: 10, ...space }}>
      <Text variant="bodySmall" tone="muted" style={{ width: TIME_WIDTH }}>
        {time}
      </Text>
      <View style={{ width: 10, height: 1, marginHorizontal: 2, backgroundColor: colors.line }} />
      <Text variant="bodySmall" tone="muted" style={{ flex: 1 }}>
        {t('ask.agenda.free', { duration: length })}
      </Text>
    </View>
  );
};
