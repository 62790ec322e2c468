import {
  type DateKey,
  type EditScope,
  nextRepeatInstances,
  type RepeatRule,
  ruleOnNewDate,
  type ScheduleItem,
  stableStringify,
} from '@/core';

/**
 * What was last said of when a series falls: as its form was opened, or as its rule was built. Whatever dates are tried
 * afterwards, the rule for each follows from this.
 */
export interface SaidRule {
  repeat: RepeatRule;
  /** The series' day. An occurrence that was moved alone shows another one. */
  date: DateKey;
  shown: DateKey;
  /** The pattern that the edited occurrence comes from. */
  patternId?: string;
}

/** A rule with its date while both are edited. */
export interface DatedRule {
  repeat: RepeatRule;
  eventDate: DateKey;
  said: SaidRule;
  scope: EditScope;
}

/** What saving would make of an item, or why it would refuse. */
export type PlannedItem = { item: ScheduleItem } | { problem: string };

/** What the page of a rule needs to know of the item that is edited. */
export interface RuleEdit extends Pick<DatedRule, 'said' | 'scope'> {
  /** The item as it would be saved with a rule and a date. */
  itemWith: (repeat: RepeatRule, eventDate: DateKey) => PlannedItem;
}

/** The day of the series that the shown one stands for. */
export const seriesDay = ({ eventDate, said }: Pick<DatedRule, 'eventDate' | 'said'>): DateKey =>
  eventDate === said.shown ? said.date : eventDate;

const fallsOn = (repeat: RepeatRule, date: DateKey): boolean =>
  nextRepeatInstances(date, repeat, { startMinute: 0, duration: 1 }, date, 1)[0]?.date === date;

/** The rule for another date: its days and its ending follow, its times stay as they are now. */
export function ruleFor({ repeat, said, scope }: DatedRule, eventDate: DateKey): RepeatRule {
  const { patterns, until: _, ...rest } = repeat;
  if (!patterns) return repeat;
  // Days that miss the date don't go along: another date is chosen to meet them.
  const allDays = scope === 'following' && fallsOn(said.repeat, said.date);
  const moved = eventDate === said.shown ? said.repeat : ruleOnNewDate(said, eventDate, allDays);
  const days = new Map(moved.patterns?.map(({ id, recurrence }) => [id, recurrence]));
  return {
    ...rest,
    frequency: moved.frequency,
    ...(moved.until !== undefined && { until: moved.until }),
    patterns: patterns.map((pattern) => ({
      ...pattern,
      recurrence: days.get(pattern.id) ?? pattern.recurrence,
    })),
  };
}

/**
 * Whether an occurrence that was moved alone takes the others to its own day: no old days are left, and its new ones fall
 * on it. Old days of other schedules would be missed between the two days.
 */
function takesShownDay({ repeat, patternId, shown }: SaidRule, next: RepeatRule): boolean {
  const before = new Map(repeat.patterns?.map(({ id, recurrence }) => [id, stableStringify(recurrence)]));
  const { patterns = [] } = next;
  if (patterns.some(({ id, recurrence }) => before.get(id) === stableStringify(recurrence))) return false;
  const own = patterns.filter(({ id }) => id === patternId);
  const only = { frequency: next.frequency, patterns: own };
  return next.frequency === 'none' || (own.length > 0 && fallsOn(only, shown));
}

/** What is said with a new rule for the shown date. */
export const saidWith = ({ said, eventDate }: Omit<DatedRule, 'scope'>, repeat: RepeatRule): SaidRule => ({
  ...said,
  repeat,
  date: eventDate === said.shown && !takesShownDay(said, repeat) ? said.date : eventDate,
  shown: eventDate,
});
