import { displayOccurrencesForDate, type Occurrence, occurrenceNear } from '@/core';
import type { B2Change } from '@/data/schemas';
import type { TargetDraft } from '../tasks';
import type { Situation } from './situation';

/** What differs from one way of saying a thing to the next. */
const LINKING = /[和跟与的去见在给我到一个要]/g;

/** Whether some words may mean what has a title: "和李姐吃饭" is "跟李姐一起吃饭". */
function isLike(title: string, words: string): boolean {
  if (words === '' || title.includes(words) || (title.length > 1 && words.includes(title))) return true;
  const told = words.replace(LINKING, '');
  return told.length > 1 && [...told].every((character) => title.includes(character));
}

/** Whether something that begins then is meant. */
const isThen = (startMinute: number, { startMinute: asked, part }: TargetDraft): boolean =>
  (asked === undefined || startMinute === asked) &&
  (!part || (startMinute >= part.from && startMinute < part.to));

/** An event stands for its reminders. */
const withoutReminders = (found: readonly Occurrence[]): Occurrence[] => {
  const ids = new Set(found.map(({ id }) => id));
  return found.filter(({ linkedEventId }) => !linkedEventId || !ids.has(linkedEventId));
};

/** The stored items that may be meant, each at the occurrence that is: that of the day named, else the next one. */
export function findTargets(target: TargetDraft, { schedule, zone, today }: Situation): Occurrence[] {
  const { words, date } = target;
  if (!words && !date && target.startMinute === undefined) return [];
  const occurrences = date
    ? displayOccurrencesForDate(schedule.events, date, zone).filter(
        ({ displayContinued }) => !displayContinued,
      )
    : schedule.events.flatMap(({ id, title }) => {
        if (!isLike(title, words)) return [];
        const next = occurrenceNear(schedule.events, id, today, zone);
        return next && next.displayDate >= today ? [next] : [];
      });
  return withoutReminders(
    occurrences.filter(
      ({ title, displayStartMinute }) => isLike(title, words) && isThen(displayStartMinute, target),
    ),
  );
}

/** What is proposed and not saved yet can be meant, too: the last one when nothing names it. */
export function findProposed(target: TargetDraft, { proposed }: Situation): B2Change | undefined {
  const { words, date } = target;
  const fitting = proposed.filter(({ action, linkedTo, afterEvent }) => {
    if (action !== 'create' || linkedTo || !afterEvent) return false;
    const isDay = !date || date === afterEvent.date;
    return isDay && isLike(afterEvent.title, words) && isThen(afterEvent.startMinute, target);
  });
  return fitting.at(-1);
}
