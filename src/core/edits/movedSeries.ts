import { addDays, dayNumber } from '../clock/dateKeys';
import { withoutWindow } from '../rules/occurrenceKeys';
import { ruleCalendar } from '../rules/ruleCalendar';
import type { DateKey, Recurrence, RepeatRule } from '../types';
import { isSameRecurrence, keepsDays, laterWeekday, type Move, movedRecurrence, moveOf } from './movedDays';

/** A rule and the date from which it counts. */
export interface Series {
  date: DateKey;
  repeat: RepeatRule;
}

/** The edited rule with the days moved that the edit left as they were stored. */
interface MovedRule {
  repeat: RepeatRule;
  /** Those days, as they were. */
  left: Recurrence[];
  /** The days, as they were, that the edit itself has moved as far. */
  moved: Recurrence[];
}

/** Changed days say what is wanted, and stay. */
function movedRule(stored: RepeatRule, edited: RepeatRule, move: Move): MovedRule {
  const left: Recurrence[] = [];
  const moved: Recurrence[] = [];
  const follow = (recurrence: Recurrence, before: Recurrence): Recurrence => {
    const after = movedRecurrence(before, move);
    const isLeft = isSameRecurrence(recurrence, before);
    if (isLeft) left.push(before);
    else if (isSameRecurrence(recurrence, after)) moved.push(before);
    return isLeft ? after : recurrence;
  };
  const { patterns, weekdayTimes } = edited;
  if (!patterns) {
    const { weekdays, on } = follow(edited, stored);
    const times = weekdayTimes?.map((time) => ({ ...time, weekday: laterWeekday(time.weekday, move.days) }));
    const days = {
      ...(weekdays && { weekdays }),
      ...(on && { on }),
      ...(left.length > 0 && times && { weekdayTimes: times }),
    };
    return { repeat: { ...edited, ...days }, left, moved };
  }
  const before = new Map(stored.patterns?.map(({ id, recurrence }) => [id, recurrence]));
  const repeat = {
    ...edited,
    patterns: patterns.map((pattern) => {
      const known = before.get(pattern.id);
      return known ? { ...pattern, recurrence: follow(pattern.recurrence, known) } : pattern;
    }),
  };
  return { repeat, left, moved };
}

/** How many occurrences a series has before a date, whatever its window and ending. */
const countBefore = ({ date, repeat }: Series, before: DateKey): number =>
  ruleCalendar(date, withoutWindow(repeat)).countUntil(dayNumber(before) - 1);

/** An ending on a date stays where it is, unless the moved series would lose or win an occurrence by it. */
export function movedUntil({ date, repeat }: Series, until: DateKey, days: number): DateKey {
  const { until: _, ...endless } = withoutWindow(repeat);
  const end = dayNumber(until);
  const [first, last] = days > 0 ? [end - days + 1, end] : [end + 1, end - days];
  return ruleCalendar(date, endless).nextDay(first, last) <= last ? addDays(until, days) : until;
}

/**
 * The series that goes on with an edited rule when one of its dates moves to another. Days that the edit left as they
 * were stored move along; fails where no rule can tell where they then fall.
 */
export function movedSeries(stored: Series, edited: RepeatRule, from: DateKey, to: DateKey): Series {
  const move = moveOf(from, to);
  const { repeat, left, moved } = movedRule(stored.repeat, edited, move);
  const isCountNew = edited.count !== stored.repeat.count;
  const dates = [addDays(stored.date, move.days), to];
  if (isCountNew) dates.reverse();
  const keep = (days: Recurrence[]) =>
    dates.filter((date) => days.every((each) => keepsDays(each, stored.date, date, move)));
  const falls = (date: DateKey): boolean => ruleCalendar(date, repeat).instancesOn(dayNumber(to)).length > 0;
  const possible = keep(left);
  const date = keep([...left, ...moved]).find(falls) ?? possible.find(falls) ?? possible[0];
  if (date === undefined) {
    throw new Error(
      'The repeat rule cannot follow this move exactly. Choose another date or update the repeat rule.',
    );
  }

  const { until, count } = repeat;
  if (until !== undefined && until === stored.repeat.until) {
    return { date, repeat: { ...repeat, until: movedUntil(stored, until, move.days) } };
  }
  if (count === undefined || (move.days === 0 && date === dates[0])) return { date, repeat };
  const rest = isCountNew ? count : count - countBefore(stored, from);
  return { date, repeat: { ...repeat, count: rest + countBefore({ date, repeat }, to) } };
}

const recurrencesOf = (repeat: RepeatRule): Recurrence[] =>
  repeat.patterns?.map(({ recurrence }) => recurrence) ?? [repeat];

/**
 * By how many days an edit moves a whole series as it is, as when its rule follows the date; 0 for every other edit.
 * A date a week away or more says when the series begins.
 */
export function daysMoved(stored: Series, edited: Series): number {
  const move = moveOf(stored.date, edited.date);
  if (move.days === 0 || Math.abs(move.days) >= 7) return 0;
  const [before, after] = [recurrencesOf(stored.repeat), recurrencesOf(edited.repeat)];
  /** Whether the edited rule tells exactly the old days, moved like this. */
  const isMoved = (by: Move): boolean =>
    before.length === after.length &&
    before.every((recurrence, index) => {
      const known = after[index];
      const moved = movedRecurrence(recurrence, by);
      return known && isSameRecurrence(known, moved) && keepsDays(recurrence, stored.date, edited.date, by);
    });
  const shared = move.days > 0 ? edited.date : stored.date;
  return isMoved(move) && !isMoved(moveOf(shared, shared)) ? move.days : 0;
}
