import { addDays, dayDifference, type EditScope } from '@/core';
import type { AgendaReminder, Appointment } from '@/core/edits/testAgenda';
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

/** Days from an appointment to its reminder. */
const daysOf = ({ startMinute }: Appointment, { when }: AgendaReminder): number =>
  'days' in when ? when.days : Math.floor((startMinute - when.minutesBefore) / 1440);

/** Gives a linked reminder another time from here on, perhaps on another day. */
export const retimeReminder: DeedMaker = (picked) => {
  const { target, written, random } = picked;
  const startMinute = randomMinute(random);
  const shift = random.pick(0, 0, 1, -1);
  const [reminder] = remindersOf(picked, [written]);
  if (!reminder || startMinute === target.startMinute) return null;
  const eventDate = addDays(target.actualDate, shift);
  const days =
    shift === 0
      ? daysOf({ ...written, startMinute: written.own.startMinute ?? written.startMinute }, reminder)
      : dayDifference(written.own.date ?? written.date, eventDate);
  return {
    name: `give the reminder another time from here on: ${eventDate} ${startMinute}`,
    inApp: () => saved(picked, 'following', (draft) => ({ ...draft, eventDate, startMinute })),
    onPaper: (after) => {
      const { own } = reminder;
      reminder.own = own && shift === 0 && own.date !== undefined ? { date: own.date } : undefined;
      reminder.ownAlarm = undefined;
      for (const each of remindersOf(picked, rest(picked))) {
        each.when = { days, startMinute };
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
