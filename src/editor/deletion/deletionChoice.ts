import {
  type ClockFormat,
  type EditScope,
  hasSeveralSlots,
  type Occurrence,
  type ScheduleItem,
} from '@/core';
import { dateLabel, t } from '@/i18n';
import { eventPresentation, repeatText, timeText } from '@/wording';
import { slotOf } from '../form/editScopes';
import type { SlotWords } from '../form/scopeTexts';
import { manageWhen } from '../manage/manageWording';

type StoredItem = ScheduleItem | undefined;

/** How much of a thing can be deleted. */
export function deletionScopes(target: Occurrence, item: StoredItem): EditScope[] {
  if (target.repeat.frequency === 'none') return ['series'];
  const hasSlot =
    target.itemType === 'event' && !target.allDay && slotOf(item, target) !== null && hasSeveralSlots(item);
  return hasSlot ? ['occurrence', 'following', 'slot', 'series'] : ['occurrence', 'following', 'series'];
}

export const firstScope = (scopes: readonly EditScope[], wanted: EditScope): EditScope =>
  scopes.find((scope) => scope === wanted) ?? scopes[0] ?? 'series';

/** An occurrence at the date and time at which the viewer's days show it, whatever clock it lives by. */
export function asSeen(target: Occurrence, zone: string): Occurrence {
  const { startDate, startMinute } = eventPresentation(target, zone);
  return { ...target, actualDate: startDate, startMinute };
}

/** Names what is deleted, by its time. */
export function deletionDetail(
  target: Occurrence,
  item: StoredItem,
  scope: EditScope,
  slot: SlotWords | null,
  { events, format, zone }: { events: readonly ScheduleItem[]; format: ClockFormat; zone: string },
): string {
  if (scope === 'slot' && slot) return t('deletion.detail.slot', { ...slot });
  if (scope === 'series' && item && target.repeat.frequency !== 'none') {
    // The rule of a linked reminder is that of its event, at the event's times.
    return item.linkedEventId
      ? manageWhen(item, events, format, zone)
      : repeatText(item.repeat, item.date, item, format);
  }
  const date = dateLabel(target.actualDate, { month: 'short', day: 'numeric', year: 'numeric' });
  return t('deletion.detail.occurrence', { date, time: timeText(target, target, format) });
}

/** How many occurrences of the target's repeating time were changed alone. */
export const slotChanges = (item: StoredItem, { patternId, slotId }: Occurrence): number =>
  Object.keys(item?.exceptions ?? {}).filter((key) => key.startsWith(`${patternId}/${slotId}/`)).length;
