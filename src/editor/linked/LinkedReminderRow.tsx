import { View } from 'react-native';
import { formatMinute, type ScheduleItem } from '@/core';
import { dateLabel, t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { minTouchTarget, radii, spacing } from '@/theme';
import { Icon, IconButton, PressableOpacity, Text } from '@/ui';
import { reminderLabel } from '@/wording';
import { reminderTitle } from './reminderTitle';
import { type ReminderParent, shownReminderTime } from './shownReminderTime';

export const deliveryText = ({ alarm }: ScheduleItem): string =>
  t('reminder.delivery', { kind: alarm ? 'alarm' : 'notification' });

interface LinkedReminderRowProps {
  reminder: ScheduleItem;
  parent: ReminderParent;
  onEdit: () => void;
  onRemove: () => void;
}

/** One reminder of an event, with when and how it comes. */
export const LinkedReminderRow = ({ reminder, parent, onEdit, onRemove }: LinkedReminderRowProps) => {
  const { colors, timeFormat } = usePreferences();
  const { title, titleFromEvent, reminderOffsetMinutes, alarm } = reminder;
  const hasOwnTitle = !titleFromEvent && title !== parent.title;
  const shown = shownReminderTime(reminder, parent);
  const name = { title: reminderTitle(reminder, parent.title) };
  return (
    <View
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        gap: spacing.sm,
        paddingStart: spacing.md,
        borderRadius: radii.control,
        backgroundColor: colors.accentSoft,
      }}
    >
      <Icon name={alarm ? 'alarm' : 'bell'} size={18} />
      <PressableOpacity
        role="button"
        aria-label={t('reminder.linked.editA11y', name)}
        onPress={onEdit}
        style={{
          flex: 1,
          minWidth: 0,
          minHeight: minTouchTarget,
          justifyContent: 'center',
          paddingVertical: spacing.xs,
        }}
      >
        <Text variant="input" userContent={hasOwnTitle}>
          {hasOwnTitle ? title : reminderLabel(reminderOffsetMinutes)}
        </Text>
        <Text variant="caption" tone="muted">
          {t('reminder.linked.rowDetail', {
            date: dateLabel(shown.date, { month: 'short', day: 'numeric' }),
            time: formatMinute(shown.startMinute, timeFormat),
            delivery: deliveryText(reminder),
          })}
        </Text>
      </PressableOpacity>
      <IconButton name="x" label={t('reminder.linked.removeA11y', name)} onPress={onRemove} />
    </View>
  );
};
