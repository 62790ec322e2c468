import {
  addDays,
  type ClockFormat,
  type DateKey,
  firstInstance,
  normalizeRepeat,
  parseDateKey,
  type RepeatRule,
  repeatSummary,
  type ScheduleItem,
  type Weekday,
} from '@/core';
import { formatClock, t } from '@/i18n';
import { repeatText } from '@/wording';

export type RepeatingRhythm =
  { kind: 'weekly'; every: 1 | 2; weekday: Weekday } | { kind: 'monthly'; day: number };

/** How often a customer is to be contacted, as far as a few words can say it. */
export type ContactRhythm = { kind: 'none' } | RepeatingRhythm;

/** Far enough for the 31st of a month and for any weekday. */
const DAYS_AHEAD = 400;

/** The days of a rule that has a single time of day and no ending; null for any other. */
function plainDays({ date, repeat }: ScheduleItem): RepeatRule | null {
  const { until, count, windowEnd, weekdayTimes, patterns } = repeat;
  if (until !== undefined || count !== undefined || windowEnd || weekdayTimes) return null;
  if (!patterns) return normalizeRepeat(repeat, date);
  const [pattern, ...others] = patterns;
  return pattern?.times.length === 1 && others.length === 0
    ? normalizeRepeat(pattern.recurrence, date)
    : null;
}

/** The rhythm of a repeating reminder, none without one, or null where its rule says more than a rhythm can. */
export function rhythmOf(reminder: ScheduleItem | undefined): ContactRhythm | null {
  if (!reminder) return { kind: 'none' };
  const rule = plainDays(reminder);
  if (!rule) return null;
  const { frequency, interval = 1, weekdays = [], on } = rule;
  const [weekday, ...otherWeekdays] = weekdays;
  if (frequency === 'weekly' && (interval === 1 || interval === 2)) {
    const isSingle = weekday !== undefined && otherWeekdays.length === 0;
    return isSingle ? { kind: 'weekly', every: interval, weekday } : null;
  }
  if (frequency === 'monthly' && interval === 1 && on?.kind === 'dates') {
    const [day, ...otherDays] = on.dates;
    return day !== undefined && otherDays.length === 0 ? { kind: 'monthly', day } : null;
  }
  return null;
}

export const rhythmRule = (rhythm: RepeatingRhythm, start: DateKey): RepeatRule =>
  normalizeRepeat(
    rhythm.kind === 'weekly'
      ? { frequency: 'weekly', interval: rhythm.every, weekdays: [rhythm.weekday] }
      : { frequency: 'monthly', interval: 1, on: { kind: 'dates', dates: [rhythm.day] } },
    start,
  );

/** The first date from a day on that fits a rhythm. */
export function firstDate(rhythm: RepeatingRhythm, from: DateKey): DateKey {
  const fits = (date: DateKey): boolean => {
    const day = new Date(parseDateKey(date));
    return rhythm.kind === 'weekly' ? day.getUTCDay() === rhythm.weekday : day.getUTCDate() === rhythm.day;
  };
  const dates = Array.from({ length: DAYS_AHEAD }, (_, days) => addDays(from, days));
  return dates.find(fits) ?? from;
}

/** When in the day a reminder first comes. Its own time may be one that is no longer among those of its rule. */
export const firstMinute = (reminder: ScheduleItem): number =>
  firstInstance(reminder)?.startMinute ?? reminder.startMinute;

/** A repeating reminder in words, such as "每周三 09:00 · 通知". */
export function rhythmLabel(reminder: ScheduleItem, clock: ClockFormat): string {
  const { date, repeat } = reminder;
  const delivery = t(reminder.alarm ? 'reminderSheet.alarm' : 'reminderSheet.notification');
  const rhythm = rhythmOf(reminder);
  if (!rhythm || rhythm.kind === 'none') {
    return t('reminderSheet.card.complex', { rule: repeatText(repeat, date, reminder, clock), delivery });
  }
  const rule = repeatSummary(rhythmRule(rhythm, date), date, clock);
  return t('reminderSheet.card.rule', { rule, time: formatClock(firstMinute(reminder), clock), delivery });
}
