import type { Occurrence } from '@/core';
import { t } from '@/i18n';
import { BrowseEventCard, LinkedItemRow, ReminderDetailRow } from '@/items';
import { usePreferences } from '@/preferences';
import { browseMessages, eventPresentation, joinMeta, reminderLabel } from '@/wording';
import type { LinkedItems, LinkedReminder } from './linkedItems';

export const deliveryText = (alarm: boolean | undefined): string =>
  t(alarm ? 'schedule.details.delivery.alarm' : 'schedule.details.delivery.notification');

interface LinkedEventRowProps {
  reminder: Occurrence;
  event: NonNullable<LinkedItems['event']>;
  occurrence: Occurrence | undefined;
  onOpen: (occurrence: Occurrence) => void;
}

/** The event that a reminder belongs to. */
export const LinkedEventRow = ({ reminder, event, occurrence, onOpen }: LinkedEventRowProps) =>
  occurrence ? (
    <BrowseEventCard
      event={occurrence}
      note={browseMessages.remindsBefore(reminder.reminderOffsetMinutes)}
      onPress={() => onOpen(occurrence)}
    />
  ) : (
    <LinkedItemRow
      icon="calendar"
      title={event.title}
      summary={t('schedule.details.occurrenceUnavailable')}
      disabled
    />
  );

interface LinkedReminderRowProps {
  reminder: LinkedReminder;
  onOpen: (occurrence: Occurrence) => void;
}

/** A reminder of the shown event. */
export const LinkedReminderRow = ({ reminder: { item, occurrence }, onOpen }: LinkedReminderRowProps) => {
  const { zone, timeFormat } = usePreferences();
  const { summary } = eventPresentation(occurrence, zone, timeFormat);
  return (
    <ReminderDetailRow
      title={item.titleFromEvent ? reminderLabel(item.reminderOffsetMinutes) : occurrence.title}
      summary={joinMeta([summary, deliveryText(item.alarm)])}
      alarm={item.alarm ?? false}
      onPress={() => onOpen(occurrence)}
    />
  );
};
