import {
  addDays,
  dayDifference,
  deleteScheduleItem,
  type EditScope,
  followingBranchId,
  type Occurrence,
  ruleOnDate,
  type ScheduleItem,
  setDone,
  snoozeOccurrence,
} from '@/core';
import { type AgendaReminder, type Appointment, fromHereOn } from '@/core/edits/testAgenda';
import type { Random } from '@/core/rules/testRules';
import { changeDate, changeRepeat } from './draftChanges';
import { scopedDraft } from './editScopes';
import { type EventDraft, openDraft } from './eventDraft';
import { formSubject } from './formSubject';
import { savedSchedule, savePlan } from './savePlan';

const zone = 'Asia/Shanghai';
const whole = { isProposal: false, single: false };

/** An occurrence that a person picks in the schedule, and the same in the paper agenda. */
export interface Picked {
  events: ScheduleItem[];
  agenda: Appointment[];
  target: Occurrence;
  stored: ScheduleItem;
  written: Appointment;
  /** A title that nothing has yet. */
  title: string;
  random: Random;
}

/** One thing that a person does: in the app, and with a pencil once the app has done it. */
export interface Deed {
  name: string;
  inApp: () => ScheduleItem[];
  onPaper: (after: readonly ScheduleItem[]) => void;
}

type DeedMaker = (picked: Picked) => Deed | null;

/** Opens the occurrence's form in a scope, changes it and saves. */
function saved(
  { events, target }: Picked,
  scope: EditScope,
  change: (draft: EventDraft) => EventDraft,
): ScheduleItem[] {
  const subject = formSubject({ target, handsOver: false }, events);
  const sources = {
    subject,
    events,
    zone,
    date: target.actualDate,
    categories: [],
    lastEventCategoryId: null,
  };
  const initial = scopedDraft(openDraft({ ...sources, now: 0, newId: () => '' }), scope, sources);
  const plan = savePlan({ draft: change(initial), initial }, subject, '', zone);
  if ('problem' in plan) throw new Error(plan.problem);
  return savedSchedule(events, plan, subject, scope, subject.stored?.revision ?? 0, false);
}

const rest = ({ agenda, written }: Picked): Appointment[] => fromHereOn(agenda, written);

const sameItem = ({ agenda, written }: Picked): Appointment[] =>
  agenda.filter(({ itemId }) => itemId === written.itemId);

const remindersOf = ({ target }: Picked, appointments: Appointment[]): AgendaReminder[] =>
  appointments.flatMap(({ reminders }) => reminders.filter(({ itemId }) => itemId === target.id));

const randomMinute = ({ below }: Random): number => 3 + 10 * below(140);

/** The item that took over the rest of a series. */
const successor = ({ events }: Picked, after: readonly ScheduleItem[]): string =>
  after.find(({ id }) => !events.some((old) => old.id === id))?.id ?? '';

/** The rest of a series, with its reminders, now belongs to another item. */
function handOver(picked: Picked, after: readonly ScheduleItem[]): void {
  const branchId = successor(picked, after);
  for (const appointment of rest(picked)) {
    appointment.itemId = branchId;
    for (const reminder of appointment.reminders) {
      reminder.itemId = followingBranchId(reminder.itemId, branchId + picked.target.occurrenceKey);
    }
  }
}

const remove: DeedMaker = (picked) => {
  const { events, target, stored, written, random } = picked;
  const scope = random.pick<EditScope>(
    'occurrence',
    'following',
    target.linkedEventId ? 'occurrence' : 'slot',
  );
  const reached = {
    occurrence: [written],
    following: rest(picked),
    slot: sameItem(picked).filter(({ slot }) => slot === written.slot),
    series: [],
  }[scope];
  const crossed = target.linkedEventId ? remindersOf(picked, reached) : reached;
  return {
    name: `delete ${scope}`,
    inApp: () => deleteScheduleItem(events, target.id, scope, target.occurrenceKey, stored.revision ?? 0),
    onPaper: () => {
      for (const each of crossed) each.gone = true;
    },
  };
};

const followUp: DeedMaker = ({ events, target, stored, written, title, random }) => {
  if (target.itemType === 'event' || target.linkedEventId) return null;
  const change = (next: ScheduleItem) => events.map((item) => (item === stored ? next : item));
  if (random.below(2) === 0) {
    return {
      name: 'mark done',
      inApp: () => change(setDone(stored, target.occurrenceKey, title)),
      onPaper: () => {
        written.done = title;
      },
    };
  }
  const date = addDays(target.actualDate, random.below(4));
  const startMinute = randomMinute(random);
  return {
    name: `snooze to ${date} ${startMinute}`,
    inApp: () => change(snoozeOccurrence(stored, target.occurrenceKey, { date, startMinute })),
    onPaper: () => {
      written.done = undefined;
      written.own = { ...written.own, startMinute, date: date === written.date ? undefined : date };
    },
  };
};

const editAlone: DeedMaker = (picked) => {
  const { target, written, title, random } = picked;
  const eventDate = addDays(target.actualDate, random.below(5) - 2);
  const startMinute = random.pick(target.startMinute, randomMinute(random));
  const isRenamed = !target.linkedEventId && random.below(2) === 0;
  return {
    name: `edit this one: ${eventDate} ${startMinute} ${isRenamed ? title : ''}`,
    inApp: () =>
      saved(picked, 'occurrence', (draft) => ({
        ...draft,
        eventDate,
        startMinute,
        title: isRenamed ? title : draft.title,
      })),
    onPaper: () => {
      for (const reminder of remindersOf(picked, [written])) reminder.own = { date: eventDate, startMinute };
      if (target.linkedEventId) return;
      written.edited = true;
      written.own = {
        title: isRenamed ? title : target.title,
        date: eventDate === written.date ? undefined : eventDate,
        startMinute: startMinute === written.startMinute ? undefined : startMinute,
      };
    },
  };
};

const renameSeries: DeedMaker = (picked) => {
  if (picked.target.linkedEventId) return null;
  const { title } = picked;
  return {
    name: `rename the series: ${title}`,
    inApp: () => saved(picked, 'series', (draft) => ({ ...draft, title })),
    onPaper: () => {
      for (const each of sameItem(picked)) each.title = title;
    },
  };
};

/** Moves the first date of a series whose rule follows it. */
const moveSeries: DeedMaker = (picked) => {
  const { stored, random } = picked;
  const { date, repeat, linkedEventId } = stored;
  const to = addDays(date, random.below(13) - 6);
  const isWeekly = repeat.patterns?.every(({ recurrence }) => recurrence.frequency === 'weekly');
  const follows = JSON.stringify(ruleOnDate(repeat, date, to)) !== JSON.stringify(repeat);
  if (linkedEventId || !isWeekly || !follows) return null;
  return {
    name: `move the series to ${to}`,
    inApp: () => saved(picked, 'series', (draft) => changeDate(draft, to, whole)),
    onPaper: () => {
      for (const each of sameItem(picked)) each.date = addDays(each.date, dayDifference(date, to));
    },
  };
};

const retimeSlot: DeedMaker = (picked) => {
  const { target, stored, written, random } = picked;
  const times = stored.repeat.patterns?.flatMap((pattern) => pattern.times) ?? [];
  if (target.itemType === 'reminder' || times.length < 2) return null;
  const startMinute = randomMinute(random);
  return {
    name: `give this time another start: ${startMinute}`,
    inApp: () => saved(picked, 'slot', (draft) => ({ ...draft, startMinute, keepSlotOverlaps: true })),
    onPaper: () => {
      for (const each of sameItem(picked)) {
        if (each.slot !== written.slot) continue;
        if (each.edited) each.own.startMinute ??= each.startMinute;
        each.startMinute = startMinute;
      }
    },
  };
};

const retimeRest: DeedMaker = (picked) => {
  const { target, stored, written, random } = picked;
  const startMinute = randomMinute(random);
  const name = `give this and the following another start: ${startMinute}`;
  if (target.linkedEventId) {
    if (target.reminderOffsetMinutes !== undefined || startMinute === stored.startMinute) return null;
    return {
      name,
      inApp: () => saved(picked, 'following', (draft) => ({ ...draft, startMinute })),
      onPaper: (after) => {
        for (const reminder of remindersOf(picked, [written])) delete reminder.own?.startMinute;
        for (const reminder of remindersOf(picked, rest(picked))) {
          reminder.when = { days: 0, ...reminder.when, startMinute };
          reminder.itemId = successor(picked, after);
        }
      },
    };
  }
  // An edited rule is counted anew, with its times in their new order.
  if (stored.repeat.count !== undefined) return null;
  const retimed = (draft: EventDraft) =>
    draft.repeat.patterns?.map((pattern) => ({
      ...pattern,
      times: pattern.times.map((time) =>
        pattern.id === target.patternId && time.id === target.slotId ? { ...time, startMinute } : time,
      ),
    }));
  return {
    name,
    inApp: () =>
      saved(picked, 'following', (draft) =>
        changeRepeat(draft, { ...draft.repeat, patterns: retimed(draft) }, whole),
      ),
    onPaper: (after) => {
      const following = rest(picked);
      handOver(picked, after);
      for (const each of following) {
        each.title = target.title;
        if (each.slot === written.slot) each.startMinute = startMinute;
      }
      written.own = { date: written.own.date };
    },
  };
};

const moveRest: DeedMaker = (picked) => {
  const { target, stored, written, title, random } = picked;
  const { actualDate } = target;
  const to = random.pick(actualDate, written.date, addDays(actualDate, random.below(7) - 3));
  const isPicked = to !== actualDate;
  const days = isPicked ? dayDifference(written.date, to) : 0;
  // Months differ in length, which a paper agenda doesn't tell.
  const isMonthly = stored.repeat.patterns?.some(
    ({ recurrence: { on } }) =>
      on && (on.kind === 'weekday' || on.dates.some((date) => date < 4 || date > 24)),
  );
  if (target.linkedEventId || (days !== 0 && isMonthly)) return null;
  return {
    name: `rename this and the following, and move them to ${to}: ${title}`,
    inApp: () =>
      saved(picked, 'following', (draft) => ({
        ...(isPicked ? changeDate(draft, to, whole) : draft),
        title,
      })),
    onPaper: (after) => {
      const following = rest(picked);
      handOver(picked, after);
      for (const each of following) {
        const before = each.own.date ?? each.date;
        each.date = addDays(each.date, days);
        each.title = title;
        if (each === written) each.own = isPicked ? {} : { ...each.own, title: undefined };
        const moved = dayDifference(before, each.own.date ?? each.date);
        for (const { own } of each.reminders) if (own) own.date = addDays(own.date, moved);
      }
    },
  };
};

const makers = [
  remove,
  followUp,
  editAlone,
  renameSeries,
  moveSeries,
  retimeSlot,
  retimeRest,
  moveRest,
  moveRest,
];

export const randomDeed: DeedMaker = (picked) => makers[picked.random.below(makers.length)]?.(picked) ?? null;
