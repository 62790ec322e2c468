import { type ClockFormat, formatMinute, occurrenceByKey } from '@/core';
import type { AssistantScheduleRecord, B2Change, B2Proposal, SyncDay } from '@/data/schemas';
import { t } from '@/i18n';
import { eventPresentation, repeatText } from '@/wording';
import { fullDate } from '../../presentation/wording';
import type { ReviewedRecord } from './changedFields';

/** What the wording of a change rests on. */
export interface ReviewContext {
  proposal: B2Proposal;
  timeFormat: ClockFormat;
  /** The user's own. */
  zone: string;
  /** In milliseconds. */
  now: number;
}

/** The date and time of an item on its own clock. */
export const whenText = (item: AssistantScheduleRecord, { zone, timeFormat }: ReviewContext): string =>
  eventPresentation(item, item.timeZone ?? zone, timeFormat).summary;

/**
 * The item where it stands before the change. A change from one day on goes out from the series, while that day alone may
 * have been moved.
 */
export const standingItem = (
  { target, beforeEvent }: B2Change,
  { proposal, zone }: ReviewContext,
): AssistantScheduleRecord | undefined =>
  target?.scope === 'following'
    ? (occurrenceByKey(proposal.expectedEvents, target.itemId, target.occurrenceKey, zone) ?? beforeEvent)
    : beforeEvent;

export const eventTitle = (id: string | null | undefined, { proposal }: ReviewContext): string =>
  proposal.expectedEvents.find((event) => event.id === id)?.title ??
  t(id ? 'ask.review.value.linkedEvent' : 'ask.review.value.none');

function dayRepeat(repeat: SyncDay['repeat']): string {
  if (repeat === 'yearly' || repeat === 'monthly') return t(`ask.review.value.${repeat}`);
  return t('ask.review.value.never');
}

function itemValue(item: AssistantScheduleRecord, field: string, context: ReviewContext): string | undefined {
  switch (field) {
    case 'when':
      return whenText(item, context);
    case 'alarm':
      return t(item.alarm ? 'ask.review.value.alarm' : 'ask.review.value.notification');
    case 'startMinute':
      return formatMinute(item.startMinute, context.timeFormat);
    case 'duration':
      return t('ask.review.value.minutes', { count: item.duration });
    case 'repeat':
      return repeatText(item.repeat, item.date, item, context.timeFormat);
    case 'categoryId':
      return (
        context.proposal.categories.find(({ id }) => id === item.categoryId)?.name ?? t('ask.uncategorized')
      );
  }
  return undefined;
}

/** The value of a field as a change shows it. */
export function fieldValue(
  record: ReviewedRecord | undefined,
  field: string,
  context: ReviewContext,
): string {
  if (!record) return t('ask.review.value.notSet');
  if (field === 'linkedEventId') return eventTitle(record.linkedEventId, context);
  const isDay = 'targetDate' in record;
  if (isDay && field === 'repeat') return dayRepeat(record.repeat);
  if (isDay && field === 'targetDate') return fullDate(record.targetDate);
  const worded = isDay ? undefined : itemValue(record, field, context);
  if (worded !== undefined) return worded;
  const value: unknown = new Map<string, unknown>(Object.entries(record)).get(field);
  if (typeof value === 'boolean') return t(value ? 'ask.review.value.yes' : 'ask.review.value.no');
  return value === undefined || value === null || value === '' ? t('ask.review.value.notSet') : String(value);
}
