import type { ClockFormat, DateKey, RepeatRule } from '@/core';
import { dateLabel, t } from '@/i18n';
import { joinMeta } from './joinMeta';
import { type ItemKind, repeatText } from './repeatText';

export interface RepetitionDetails {
  title: string;
  /** How long it goes on; empty when for ever. */
  ending: string;
}

const dateText = (date: DateKey): string =>
  dateLabel(date, { year: 'numeric', month: 'short', day: 'numeric' });

function endText({ until, count }: RepeatRule): string | undefined {
  if (until !== undefined) return t('schedule.repeatEnd.until', { date: dateText(until) });
  return count === undefined ? undefined : t('schedule.repeatEnd.count', { count });
}

function windowEndText({ windowEnd }: RepeatRule): string | undefined {
  if (!windowEnd) return undefined;
  const date = dateText(windowEnd.date);
  return windowEnd.keys.length > 0
    ? t('schedule.repeatEnd.through', { date })
    : t('schedule.repeatEnd.before', { date });
}

/** A rule in words, its ending apart. */
export function repetitionDetails(
  {
    repeat,
    date,
    allDay = false,
    itemType = 'event',
  }: { repeat: RepeatRule; date: DateKey } & Partial<ItemKind>,
  timeFormat?: ClockFormat,
): RepetitionDetails {
  const { until: _until, count: _count, ...endless } = repeat;
  return {
    title: repeatText(endless, date, { allDay, itemType }, timeFormat),
    ending: joinMeta([
      endText(repeat),
      repeat.windowStart && t('schedule.repeatEnd.from', { date: dateText(repeat.windowStart.date) }),
      windowEndText(repeat),
    ]),
  };
}
