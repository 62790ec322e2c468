import type { ReactNode } from 'react';
import { Pressable, View } from 'react-native';
import { formatMinute, type Occurrence } from '@/core';
import { useSchedule } from '@/data';
import { t } from '@/i18n';
import { currentOccurrence, EventDot, ReminderDetailRow } from '@/items';
import { usePreferences } from '@/preferences';
import { iconSizes, spacing } from '@/theme';
import { Icon, Sheet, Text, usePressFeedback, useToast } from '@/ui';
import { overlapDetail, reminderGroupView } from './reminderGroupTexts';

interface ReminderGroupProps {
  /** What shares one mark on the timeline. */
  items: readonly Occurrence[];
  onOpen: (occurrence: Occurrence) => void;
  onClose: () => void;
  overlays?: ReactNode;
}

/** Lists what shares one mark on the timeline. */
export const ReminderGroup = ({ items, onOpen, onClose, overlays }: ReminderGroupProps) => {
  const { zone, timeFormat } = usePreferences();
  const { events } = useSchedule();
  const { show } = useToast();
  const view = reminderGroupView(items, zone, timeFormat);

  // The list stays as it was opened, but an item may have been moved or deleted since.
  const open = (item: Occurrence) => () => {
    const current = currentOccurrence(events, item, zone);
    if (current) {
      onOpen(current);
      return;
    }
    onClose();
    show(t('schedule.details.occurrenceUnavailable'));
  };
  return (
    <Sheet
      visible
      title={view?.title ?? t('reminder.group.atThisTime')}
      onClose={onClose}
      overlays={overlays}
    >
      {view ? (
        <>
          <Text variant="bodySmall" tone="muted">
            {view.subtitle}
          </Text>
          {view.rows.map(({ item, summary }) => (
            <ReminderDetailRow
              key={item.occurrenceId}
              title={item.title}
              summary={summary}
              alarm={item.alarm ?? false}
              onPress={open(item)}
            />
          ))}
        </>
      ) : (
        items.map((item) => <TimelineOverlapRow key={item.occurrenceId} event={item} onPress={open(item)} />)
      )}
    </Sheet>
  );
};

/** One of several events that meet. */
export const TimelineOverlapRow = ({ event, onPress }: { event: Occurrence; onPress: () => void }) => {
  const { colors, timeFormat } = usePreferences();
  const { pressed, ...handlers } = usePressFeedback();
  const { title, location, allDay, displayStartMinute } = event;
  return (
    <Pressable
      {...handlers}
      role="button"
      aria-label={t('reminder.group.rowA11y', {
        title,
        time: allDay ? t('reminder.group.allDayA11y') : formatMinute(displayStartMinute, timeFormat),
        location,
      })}
      onPress={onPress}
      style={{
        minHeight: 64,
        flexDirection: 'row',
        alignItems: 'center',
        gap: spacing.sm,
        paddingVertical: spacing.sm,
        borderBottomWidth: 1,
        borderBottomColor: colors.line,
        backgroundColor: pressed ? colors.accentSoft : undefined,
      }}
    >
      <EventDot event={event} />
      <View style={{ flex: 1, minWidth: 0, gap: spacing.xxs }}>
        <Text variant="itemTitle" userContent>
          {title}
        </Text>
        <Text variant="bodySmall" tone="muted">
          {overlapDetail(event, timeFormat)}
        </Text>
      </View>
      <Icon name="chevron-right" size={iconSizes.sm} color={colors.muted} />
    </Pressable>
  );
};
