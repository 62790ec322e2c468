import { addDays, dayDifference } from '../clock/dateKeys';
import { nextRepeatInstances } from '../rules/schedulePatterns';
import type { DateKey, Occurrence, OccurrenceKey, RepeatRule, ScheduleItem } from '../types';

/**
 * A schedule as a paper agenda: every appointment is written down by itself, and a change means crossing out and writing
 * anew. There are no rules, windows or counts. Tests compare the real one with it.
 */

export interface AgendaReminder {
  itemId: string;
  /** None where it has its appointment's. */
  title?: string;
  alarm?: boolean;
  /** Minutes before the start, or days after its day at a set time. */
  when: { minutesBefore: number } | { days: number; startMinute: number };
  /** Where it alone was moved. */
  own?: { date: DateKey; startMinute?: number };
  /** What was chosen for it alone. */
  ownAlarm?: boolean;
  gone?: boolean;
  /** It was deleted here and in all that follows. */
  ended?: boolean;
}

export interface Appointment {
  itemId: string;
  /** The repeating time that it comes from: "pattern/time"; empty where it doesn't repeat. */
  slot: string;
  title: string;
  date: DateKey;
  startMinute: number;
  duration: number;
  allDay?: boolean;
  /** Where it takes place, if not where the others do. */
  zone?: string;
  /** Minutes before its start at which it reminds by itself. */
  rings: readonly number[];
  alarm?: boolean;
  /** What was changed of it alone. */
  own: { title?: string; date?: DateKey; startMinute?: number; alarm?: boolean; allDay?: boolean };
  /** It was edited alone: a new time for its repeating time leaves it as it is. */
  edited?: boolean;
  done?: string;
  gone?: boolean;
  /** Pencilled in after the end of its series, which may be moved. */
  beyond?: boolean;
  reminders: AgendaReminder[];
}

export const keyOf = ({ slot, date }: Appointment): OccurrenceKey => (slot ? `${slot}/${date}` : date);

/** Where an appointment stands in its series, as a text that sorts. */
export const placeOf = ({ date, startMinute, slot }: Appointment): string =>
  [date, String(startMinute).padStart(4, '0'), slot].join(' ');

/** Ends a series where its rule says. */
export function endSeries(series: readonly Appointment[], { until, count }: RepeatRule): void {
  const inOrder = series
    .map((each) => ({ each, place: placeOf(each) }))
    .sort((a, b) => (a.place < b.place ? -1 : 1));
  for (const [index, { each }] of inOrder.entries()) {
    each.beyond = (until !== undefined && each.date > until) || (count !== undefined && index >= count);
  }
}

/** Writes down all appointments of a schedule before a day; nothing may have been changed in it yet. */
export const writtenAgenda = (schedule: readonly ScheduleItem[], end: DateKey): Appointment[] =>
  schedule
    .filter(({ linkedEventId }) => !linkedEventId)
    .flatMap((item) => {
      const linked = schedule.filter(({ linkedEventId }) => linkedEventId === item.id);
      const { until: _until, count: _count, ...endless } = item.repeat;
      const instances = nextRepeatInstances(item.date, endless, item, item.date, 2000);
      const series = instances
        .filter(({ date }) => date < end)
        .map(({ key, date, startMinute, duration }) => ({
          itemId: item.id,
          slot: key.slice(0, -11),
          title: item.title,
          date,
          startMinute,
          duration,
          allDay: item.allDay,
          rings: item.reminders,
          alarm: item.alarm,
          own: {},
          reminders: linked.map((reminder) => ({
            itemId: reminder.id,
            title: reminder.titleFromEvent ? undefined : reminder.title,
            alarm: reminder.alarm,
            when:
              reminder.reminderOffsetMinutes === undefined
                ? { days: dayDifference(item.date, reminder.date), startMinute: reminder.startMinute }
                : { minutesBefore: reminder.reminderOffsetMinutes },
          })),
        }));
      endSeries(series, item.repeat);
      return series;
    });

/** An appointment and all later ones of its series. */
export function fromHereOn(agenda: readonly Appointment[], chosen: Appointment): Appointment[] {
  return agenda.filter((each) => each.itemId === chosen.itemId && placeOf(each) >= placeOf(chosen));
}

const line = (date: DateKey, startMinute: number, duration: number, title: string, done = ''): string =>
  [date, startMinute, duration, title, done].join(' ');

/** What one reads in the agenda from one day to another. */
export const agendaLines = (agenda: readonly Appointment[], from: DateKey, to: DateKey): string[] =>
  agenda
    .filter(({ gone, beyond }) => !gone && !beyond)
    .flatMap(({ own, reminders, done, duration, ...plain }) => {
      const { title = plain.title, date = plain.date, startMinute = plain.startMinute } = own;
      const rings = reminders
        .filter(({ gone }) => !gone)
        .map((reminder) => {
          const { when } = reminder;
          const minute =
            'days' in when ? when.days * 1440 + when.startMinute : startMinute - when.minutesBefore;
          const days = Math.floor(minute / 1440);
          const due = { date: addDays(date, days), startMinute: minute - days * 1440, ...reminder.own };
          return line(due.date, due.startMinute, 1, reminder.title ?? title);
        });
      return [line(date, startMinute, duration, title, done), ...rings];
    })
    .filter((each) => each >= from && each < to)
    .sort();

/** The same lines of what the schedule shows. */
export const shownLines = (occurrences: readonly Occurrence[]): string[] =>
  occurrences
    .filter(({ displayContinued }) => !displayContinued)
    .map((each) => line(each.actualDate, each.startMinute, each.duration, each.title, each.doneAt))
    .sort();
