import {
  type ClockFormat,
  type DateKey,
  type RepeatRule,
  repeatSummary,
  type ScheduleItem,
  slotLabel,
  type Timing,
} from '@/core';
import { t } from '@/i18n';

export type ItemKind = Pick<ScheduleItem, 'allDay' | 'itemType'>;

/** A time of day as the item's kind has it: an all-day event has no hours, a reminder no end. */
export const timeText = (time: Timing, { allDay, itemType }: ItemKind, clock?: ClockFormat): string =>
  allDay ? t('common.allDay') : slotLabel(time, clock, itemType === 'reminder');

/** An item's rule in words. */
export const repeatText = (rule: RepeatRule, start: DateKey, kind: ItemKind, clock?: ClockFormat): string =>
  repeatSummary(rule, start, clock, (time) => timeText(time, kind, clock));
