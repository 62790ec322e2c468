import { DAY_MINUTES, formatMinute } from '../clock/dateKeys';
import {
  type CoreTextKey,
  calendarText,
  formatCalendarDate,
  formatCalendarNumber,
  weekdayName,
} from '../texts/calendarText';
import type { ClockFormat, DateKey, MonthlyOn, RepeatRule, Timing, Weekday } from '../types';
import { normalizeRepeat } from './repeatRules';
import { slotLabel } from './slotLabel';

const joined = (texts: readonly string[], key: CoreTextKey): string =>
  texts.length === 0 ? '' : texts.reduce((first, second) => calendarText(key, { first, second }));

/** The last of three or more labels is joined in its own way. */
const joinedWeekdays = (labels: readonly string[]): string =>
  joined(
    labels.length > 2 ? [joined(labels.slice(0, -1), 'core.repeat.listJoin'), ...labels.slice(-1)] : labels,
    'core.repeat.weekdayJoin',
  );

function weekdayLabel(rule: RepeatRule, weekday: Weekday, clockFormat: ClockFormat): string {
  const label =
    rule.interval === 1
      ? calendarText('core.repeat.weekdayAfterEvery', { day: weekday })
      : weekdayName(weekday, 'short');
  const time = rule.weekdayTimes?.find((own) => own.weekday === weekday);
  if (!time) return label;
  const end = time.startMinute + time.duration;
  return calendarText(end >= DAY_MINUTES ? 'core.repeat.weekdayTimeNextDay' : 'core.repeat.weekdayTime', {
    weekday: label,
    start: formatMinute(time.startMinute, clockFormat),
    end: formatMinute(end % DAY_MINUTES, clockFormat),
  });
}

const ordinals = { 1: 'first', 2: 'second', 3: 'third', 4: 'fourth', [-1]: 'last' };

const monthlySummary = (interval: number, on: MonthlyOn): string =>
  on.kind === 'dates'
    ? calendarText('core.repeat.monthlyDates', {
        interval,
        dates: joined(on.dates.map(formatCalendarNumber), 'core.repeat.dateJoin'),
      })
    : calendarText('core.repeat.monthlyWeekday', {
        interval,
        ordinal: ordinals[on.ordinal],
        weekday: weekdayName(on.weekday),
      });

/** What the days of a normalized simple rule are called, without its ending. */
function daysSummary(rule: RepeatRule, clockFormat: ClockFormat): string {
  const { frequency, interval = 1, weekdays = [], on } = rule;
  if (frequency === 'weekly') {
    const labels = weekdays.map((weekday) => weekdayLabel(rule, weekday, clockFormat));
    return calendarText('core.repeat.weekly', { interval, weekdays: joinedWeekdays(labels) });
  }
  if (frequency === 'monthly' && on) return monthlySummary(interval, on);
  return calendarText(frequency === 'yearly' ? 'core.repeat.yearly' : 'core.repeat.daily', { interval });
}

/** A rule in words, such as "每周一、三、五 · 共 10 次". Its times can be named otherwise than by start and end. */
export function repeatSummary(
  rule: RepeatRule,
  start: DateKey,
  clockFormat: ClockFormat = '24h',
  timeText: (time: Timing) => string = (time) => slotLabel(time, clockFormat),
): string {
  const normalized = normalizeRepeat(rule, start);
  const { frequency, patterns, until, count } = normalized;
  if (frequency === 'none') return calendarText('core.repeat.none');
  const summary = patterns
    ? joined(
        patterns.map(({ recurrence, times }) =>
          calendarText('core.repeat.schedule', {
            summary: daysSummary(recurrence, clockFormat),
            times: joined(times.map(timeText), 'core.repeat.timeJoin'),
          }),
        ),
        'core.repeat.scheduleJoin',
      )
    : daysSummary(normalized, clockFormat);
  if (until !== undefined) {
    return calendarText('core.repeat.until', { summary, until: formatCalendarDate(until) });
  }
  return count === undefined ? summary : calendarText('core.repeat.count', { summary, count });
}
