import {
  DAY_MINUTES,
  type DateKey,
  dayDifference,
  type ItemType,
  nextRepeatInstances,
  normalizeRepeat,
  occurrenceCount,
  occurrenceKeyDate,
  type RepeatFrequency,
  type RepeatInstance,
  type RepeatRule,
  repeatInstancesOn,
  type ScheduleConflict,
  type ScheduleItem,
  type SchedulePattern,
  scheduleConflicts,
  scheduleRepeat,
  stableStringify,
  type Timing,
  validateRepeat,
} from '@/core';
import type { RuleEdit } from '../form/saidRule';
import { newRuleId } from './ruleIds';

export const MAX_SCHEDULES = 16;
export const PREVIEWED_OCCURRENCES = 4;
/** The count that is offered when a rule gets an ending by number. */
export const OFFERED_COUNT = 32;

/** What the editors of a rule need to know of its item. */
export interface RuleItem extends Timing {
  allDay: boolean;
  itemType: ItemType;
}

/** The time of day that a rule takes over from its item. */
export function baseSlot({ startMinute, duration, allDay, itemType }: RuleItem): Timing {
  if (allDay)
    return { startMinute: 0, duration: Math.max(1, Math.ceil(duration / DAY_MINUTES)) * DAY_MINUTES };
  return { startMinute, duration: itemType === 'reminder' ? 1 : duration };
}

export const isRuleChanged = (
  value: RepeatRule,
  date: DateKey,
  timing: Timing,
  rule: RepeatRule,
  start: DateKey,
): boolean =>
  start !== date || stableStringify(scheduleRepeat(value, date, timing)) !== stableStringify(rule);

export const newPattern = (frequency: RepeatFrequency, start: DateKey, timing: Timing): SchedulePattern => ({
  id: newRuleId('schedule'),
  recurrence: normalizeRepeat({ frequency }, start),
  times: [{ id: newRuleId('time'), ...timing }],
});

/** The rule with these schedules; overlaps that were allowed before are judged anew. */
function withPatterns(rule: RepeatRule, patterns: SchedulePattern[]): RepeatRule {
  const [first] = patterns;
  if (!first) return { frequency: 'none' };
  const { allowOverlaps: _, ...rest } = rule;
  return {
    ...rest,
    frequency: first.recurrence.frequency,
    patterns,
    dstPolicy: rule.dstPolicy ?? { missing: 'skip', ambiguous: 'earlier' },
  };
}

export function withPattern(rule: RepeatRule, pattern: SchedulePattern): RepeatRule {
  const patterns = rule.patterns ?? [];
  return withPatterns(
    rule,
    patterns.some(({ id }) => id === pattern.id)
      ? patterns.map((other) => (other.id === pattern.id ? pattern : other))
      : [...patterns, pattern],
  );
}

export const withoutPattern = (rule: RepeatRule, patternId: string): RepeatRule =>
  withPatterns(
    rule,
    (rule.patterns ?? []).filter(({ id }) => id !== patternId),
  );

export type EndingKind = 'never' | 'date' | 'count';

export function endingOf({ until, count }: RepeatRule): EndingKind {
  if (until !== undefined) return 'date';
  return count === undefined ? 'never' : 'count';
}

/** The rule with this ending in place of its own. */
export function withEnding(rule: RepeatRule, ending: Pick<RepeatRule, 'until' | 'count'>): RepeatRule {
  const { until: _until, count: _count, ...endless } = rule;
  return { ...endless, ...ending };
}

export function withOverlaps(rule: RepeatRule, allowed: boolean): RepeatRule {
  const { allowOverlaps: _, ...strict } = rule;
  return allowed ? { ...strict, allowOverlaps: true } : strict;
}

export interface RuleReview {
  /** The first thing wrong with the rule. */
  problem: string | null;
  /** The next occurrences of a rule without problems. */
  preview: RepeatInstance[];
  /** How many there are; null without an end. */
  total: number | null;
  conflicts: readonly ScheduleConflict[];
}

function conflictsOf(rule: RepeatRule, start: DateKey): readonly ScheduleConflict[] {
  if (!rule.patterns) return [];
  try {
    return scheduleConflicts(start, rule);
  } catch {
    // An unfinished rule can't be searched; what is wrong with it is shown as its problem.
    return [];
  }
}

type PreviewedItem = Pick<ScheduleItem, 'date' | 'repeat' | 'exceptions'> & Timing;

/** The next occurrences of an item as its days will show them: moved ones where they are, and no deleted ones. */
function nextOccurrences({ date, repeat, exceptions = {}, ...timing }: PreviewedItem): RepeatInstance[] {
  const changes = Object.entries(exceptions);
  const next = nextRepeatInstances(date, repeat, timing, date, PREVIEWED_OCCURRENCES + changes.length);
  // A later one may have been moved before these.
  const moved = changes.flatMap(([key, { patch }]) =>
    patch?.date
      ? repeatInstancesOn(date, repeat, timing, occurrenceKeyDate(key)).filter((each) => each.key === key)
      : [],
  );
  return [...new Map([...next, ...moved].map((each) => [each.key, each])).values()]
    .filter(({ key }) => !exceptions[key]?.cancelled)
    .map((each) => {
      const { patch = {} } = exceptions[each.key] ?? {};
      const { date = each.date, startMinute = each.startMinute, duration = each.duration } = patch;
      return { ...each, date, startMinute, duration };
    })
    .sort((a, b) => dayDifference(b.date, a.date) || a.startMinute - b.startMinute)
    .slice(0, PREVIEWED_OCCURRENCES);
}

/** Reviews a rule by the item that it would be saved with, where there is one. */
export function reviewRule(
  rule: RepeatRule,
  start: DateKey,
  timing: Timing,
  itemWith?: RuleEdit['itemWith'],
): RuleReview {
  const conflicts = conflictsOf(rule, start);
  const problem = validateRepeat(rule, start);
  const plan = problem
    ? { problem }
    : (itemWith?.(rule, start) ?? { item: { date: start, repeat: rule, ...timing } });
  if ('problem' in plan) return { problem: plan.problem, preview: [], total: null, conflicts };
  const { item }: { item: PreviewedItem } = plan;
  const deleted = Object.values(item.exceptions ?? {}).filter(({ cancelled }) => cancelled).length;
  const total = occurrenceCount(item);
  return {
    problem: null,
    preview: nextOccurrences(item),
    total: total === null ? null : total - deleted,
    conflicts,
  };
}

/** How many changes of single occurrences belong to a schedule, or to one of its times. */
export const changesWithin = (exceptionKeys: readonly string[], ...path: string[]): number => {
  const prefix = `${path.join('/')}/`;
  return exceptionKeys.filter((key) => key.startsWith(prefix)).length;
};
