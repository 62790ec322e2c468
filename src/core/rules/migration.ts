import { addDays, dayDifference } from '../clock/dateKeys';
import type {
  DateKey,
  OccurrenceKey,
  RepeatBoundary,
  RepeatInstance,
  RepeatRule,
  ScheduleItem,
} from '../types';
import { shiftOccurrenceKey, withoutWindow } from './occurrenceKeys';
import { scheduleConflicts } from './scheduleConflicts';
import { linkedReminderRepeat, repeatInstancesOn, scheduleRepeat } from './schedulePatterns';

/** Keys of rules with patterns name the time slot, older ones only the date. */
const isDateOnly = (key: OccurrenceKey): boolean => !key.includes('/');

function convertedRule({ repeat, date, startMinute, duration, allDay }: ScheduleItem): RepeatRule {
  const rule = scheduleRepeat(repeat, date, { startMinute: allDay ? 0 : startMinute, duration });
  const overlaps =
    !repeat.patterns && rule.patterns && scheduleConflicts(date, rule).some(({ kind }) => kind === 'overlap');
  return overlaps ? { ...rule, allowOverlaps: true } : rule;
}

/** Brings the rules of stored items into pattern form, and the keys of their boundaries and exceptions with them. */
export function migrateSchedulePatterns(items: readonly ScheduleItem[]): ScheduleItem[] {
  const converted = items.map((item) => ({ item, rule: convertedRule(item) }));
  const byId = new Map(converted.map((entry) => [entry.item.id, entry]));

  return converted.map((entry) => {
    const { item } = entry;
    const parent = item.linkedEventId === undefined ? undefined : byId.get(item.linkedEventId);
    if (!parent && item.repeat.frequency === 'none') return item;
    const base = parent ?? entry;
    const series = withoutWindow(base.rule);
    const instancesOn = (rule: RepeatRule, date: DateKey): RepeatInstance[] =>
      repeatInstancesOn(base.item.date, rule, base.item, date);

    const withSlotKeys = ({ date, keys }: RepeatBoundary): RepeatBoundary => ({
      date,
      keys: keys.flatMap((key) =>
        isDateOnly(key) && series.patterns ? instancesOn(series, key).map((instance) => instance.key) : [key],
      ),
    });
    const rule = parent ? linkedReminderRepeat(item.repeat, base.rule) : base.rule;
    const repeat: RepeatRule = {
      ...rule,
      ...(rule.windowStart && { windowStart: withSlotKeys(rule.windowStart) }),
      ...(rule.windowEnd && { windowEnd: withSlotKeys(rule.windowEnd) }),
    };
    if (!item.exceptions) return { ...item, repeat };

    const offset = dayDifference(base.item.date, item.date);
    const slotKey = (key: OccurrenceKey): OccurrenceKey => {
      if (!isDateOnly(key) || !repeat.patterns) return key;
      const [instance, ...others] = instancesOn(repeat, addDays(key, -offset));
      if (!instance || others.length > 0) {
        throw new Error(
          `Cannot migrate occurrence ${key}: it has no unique time slot. The original data was kept.`,
        );
      }
      return shiftOccurrenceKey(instance.key, offset);
    };
    const exceptions = Object.fromEntries(
      Object.entries(item.exceptions).map(([key, exception]) => [slotKey(key), exception]),
    );
    return { ...item, repeat, exceptions };
  });
}
