import { View } from 'react-native';
import { formatMinute, type ScheduleItem } from '@/core';
import type { B2Change } from '@/data/schemas';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { diffColors, spacing } from '@/theme';
import { Icon, Text } from '@/ui';
import { shortDate } from '../../presentation/wording';
import type { ReviewContext } from './fieldValue';
import { reminderEffects } from './reminderEffects';
import { useSectionLine } from './useSectionLine';

interface ReminderEffectsProps {
  change: B2Change;
  context: ReviewContext;
}

/** What happens to the reminders of a changed event. */
export const ReminderEffects = ({ change, context }: ReminderEffectsProps) => {
  const { dark } = usePreferences();
  const sectionLine = useSectionLine();
  const effects = reminderEffects(change, context.proposal);
  if (!effects) {
    return (
      <Text variant="bodySmall" tone="danger">
        {t('ask.review.effectsFailed')}
      </Text>
    );
  }
  const place = ({ date, startMinute }: ScheduleItem) => ({
    date: shortDate(date),
    time: formatMinute(startMinute, context.timeFormat),
  });
  return effects.map(({ id, before, after }) => (
    <View key={id} style={[sectionLine, { gap: 2, paddingTop: spacing.xs }]}>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 6 }}>
        <Icon name="bell" size={14} />
        <Text variant="label">{t('ask.review.linkedReminder')}</Text>
      </View>
      <Text variant="body" userContent>
        {(before ?? after)?.title}
      </Text>
      {before && (
        <Text variant="bodySmall" tone="muted" style={{ textDecorationLine: 'line-through' }}>
          {t('ask.review.effectBefore', place(before))}
        </Text>
      )}
      <Text variant="bodySmall" style={{ color: diffColors[dark ? 'dark' : 'light'].after }}>
        {after ? t('ask.review.effectAfter', place(after)) : t('ask.review.effectRemoved')}
      </Text>
    </View>
  ));
};
