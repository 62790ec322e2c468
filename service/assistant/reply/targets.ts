import { addDays, displayOccurrencesForDate, type Occurrence, occurrenceNear } from '@/core';
import type { B2Change } from '@/data/schemas';
import { t } from '@/i18n';
import type { TargetDraft } from '../tasks';
import type { Situation } from './situation';

/** What is answered when nothing fits some words. */
export const noMatchText = (text: string): string =>
  t('ai.reply.noMatch', { wordings: t('ai.reply.noMatchWording', { text }) });

/** What differs from one way of saying a thing to the next. */
const LINKING = /[和跟与的去见在给我到一个要]/g;

/** Whether some words may mean what has a title: "和李姐吃饭" is "跟李姐一起吃饭". */
function isLike(title: string, said: string): boolean {
  // People go to "上课" and "开会" what stands there as "瑜伽课" and "例会".
  const words = said.replace(/^[上开](?=[课会]$)|(?<=会)议$/g, '');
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

const DAYS_AHEAD = 31;

/** The stored items that may be meant, each at the occurrence that is: that of the day named, else the next one. */
export function findTargets(target: TargetDraft, { schedule, zone, today }: Situation): Occurrence[] {
  const { words, date, item } = target;
  const { events } = schedule;
  const fitting = (occurrences: readonly Occurrence[]): Occurrence[] =>
    withoutReminders(
      occurrences.filter(
        ({ title, itemType, displayStartMinute }) =>
          isLike(title, words) && isThen(displayStartMinute, target) && (!item || itemType === item),
      ),
    );
  const onDay = (day: string): Occurrence[] =>
    fitting(displayOccurrencesForDate(events, day, zone).filter(({ displayContinued }) => !displayContinued));
  if (date) return onDay(date);
  if (words) {
    const next = events.flatMap(({ id, title }) =>
      isLike(title, words) ? (occurrenceNear(events, id, today, zone) ?? []) : [],
    );
    return fitting(next.filter(({ displayDate }) => displayDate >= today));
  }
  if (target.startMinute === undefined) return [];
  // "三点的推迟到四点" means the next day that has one.
  for (let days = 0; days < DAYS_AHEAD; days++) {
    const found = onDay(addDays(today, days));
    if (found.length > 0) return found;
  }
  return [];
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
