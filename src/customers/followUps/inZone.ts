import {
  addDays,
  DAY_MINUTES,
  type DateKey,
  dayDifference,
  normalizeRepeat,
  occurrenceNear,
  type Recurrence,
  type ScheduleItem,
} from '@/core';

/** Days of a rule some days later; null where no rule says them, as for the day before the first of a month. */
function laterDays(recurrence: Recurrence, days: number): Recurrence | null {
  if (days === 0 || recurrence.frequency === 'daily') return recurrence;
  const { frequency, weekdays } = recurrence;
  if (frequency !== 'weekly' || !weekdays) return null;
  return { ...recurrence, weekdays: weekdays.map((weekday) => (weekday + days + 7) % 7) };
}

/**
 * A reminder with its days and times as the clocks of another zone show them from a day on. It stays on its own clock
 * where that is the same, and where no rule could say them.
 */
export function inZone(item: ScheduleItem, zone: string, today: DateKey): ScheduleItem {
  const { exceptions: _, ...series } = item;
  const next = occurrenceNear([series], item.id, today, zone);
  if (!next) return item;
  const shift =
    dayDifference(next.actualDate, next.displayDate) * DAY_MINUTES +
    next.displayStartMinute -
    next.startMinute;
  if (shift === 0) return item;

  const daysLater = (startMinute: number): number => Math.floor((startMinute + shift) / DAY_MINUTES);
  const later = <Time extends { startMinute: number }>(time: Time): Time => ({
    ...time,
    startMinute: time.startMinute + shift - daysLater(time.startMinute) * DAY_MINUTES,
  });
  const moved = { ...later(item), timeZone: zone, date: addDays(item.date, daysLater(item.startMinute)) };
  const rule = normalizeRepeat(item.repeat, item.date);
  if (!rule.patterns) {
    const days = laterDays(rule, daysLater(item.startMinute));
    return days ? { ...moved, repeat: { ...rule, ...days } } : item;
  }
  const patterns = rule.patterns.flatMap(({ id, recurrence, times }) => {
    const days = new Set(times.map(({ startMinute }) => daysLater(startMinute)));
    const recurrences = [...days].map((each) => laterDays(recurrence, each));
    const [first] = recurrences;
    // Times that fall on different days there would need a pattern each.
    const isTogether = days.size === 1 || recurrence.frequency === 'daily';
    return first && isTogether ? [{ id, recurrence: first, times: times.map(later) }] : [];
  });
  return patterns.length === rule.patterns.length ? { ...moved, repeat: { ...rule, patterns } } : item;
}
