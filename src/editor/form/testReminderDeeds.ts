import { addDays, dayDifference, type EditScope, present } from '@/core';
import { placeOf } from '@/core/edits/testAgenda';
import {
  type DeedMaker,
  handOver,
  randomMinute,
  remindersOf,
  rest,
  sameItem,
  saved,
  successor,
} from './testEdits';

/**
 * Gives a linked reminder another time, from here on or as a whole, perhaps on another day. One that comes some minutes
 * before its event does so before each time of the day; where that can't be, the app has to refuse.
 */
export const retimeReminder: DeedMaker = (picked) => {
  const { events, target, stored, written, random } = picked;
  const scope = random.pick<EditScope>('following', 'following', 'series');
  const isWhole = scope === 'series';
  const series = isWhole ? sameItem(picked) : rest(picked);
  const event = events.find(({ id }) => id === stored.linkedEventId);
  const [reminder] = remindersOf(picked, [written]);
  const startMinute = randomMinute(random);
  const shift = random.pick(0, 0, 1, -1);
  if (!event || !reminder || startMinute === target.startMinute) return null;
  let eventDate = target.actualDate;
  return {
    get name() {
      return `${scope}: give the reminder another time: ${eventDate} ${startMinute}`;
    },
    inApp: () =>
      saved(picked, scope, (draft) => {
        eventDate = addDays(draft.eventDate, shift);
        return { ...draft, eventDate, startMinute };
      }),
    onPaper: (after) => {
      // The form of a whole series shows the reminder as if the first time were on the event's own date.
      const first = series.reduce((a, b) => (placeOf(b) < placeOf(a) ? b : a));
      const start = isWhole
        ? { date: event.date, startMinute: first.startMinute }
        : { date: written.date, startMinute: written.startMinute, ...present(written.own) };
      const days = dayDifference(start.date, eventDate);
      const hasSeveral = new Set(sameItem(picked).map(({ slot }) => slot)).size > 1;
      const when =
        'minutesBefore' in reminder.when && hasSeveral
          ? { minutesBefore: start.startMinute - startMinute - days * 1440 }
          : { days, startMinute };
      for (const each of remindersOf(picked, series)) each.when = when;
      if (isWhole) return;
      reminder.own = undefined;
      reminder.ownAlarm = undefined;
      for (const each of remindersOf(picked, series)) {
        each.alarm = target.alarm;
        each.itemId = successor(picked, after);
      }
    },
  };
};

/** Sets a reminder in its event's form to a day and time. */
export const listedReminder: DeedMaker = (picked) => {
  const { target, written, random } = picked;
  if (target.itemType !== 'event') return null;
  const scope = random.pick<EditScope>('following', 'series');
  const series = scope === 'series' ? sameItem(picked) : rest(picked);
  const startMinute = randomMinute(random);
  const days = random.below(4) - 2;
  let id: string | undefined;
  return {
    get name() {
      return `${scope}: set the reminder ${id} to ${days} days and ${startMinute}`;
    },
    inApp: () =>
      saved(picked, scope, (draft) => {
        const listed = draft.linkedReminders ?? [];
        const chosen = listed[random.below(listed.length)];
        id = chosen?.id;
        return {
          ...draft,
          linkedReminders: listed.map((reminder) => {
            if (reminder !== chosen) return reminder;
            const { reminderOffsetMinutes: _, ...atSetTime } = reminder;
            return { ...atSetTime, date: addDays(draft.eventDate, days), startMinute };
          }),
        };
      }),
    onPaper: (after) => {
      for (const { reminders } of series) {
        for (const reminder of reminders) if (reminder.itemId === id) reminder.when = { days, startMinute };
      }
      if (scope !== 'following') return;
      handOver(picked, after);
      // The form began with the title of this one.
      for (const each of series) each.title = target.title;
      written.own.title = undefined;
    },
  };
};
