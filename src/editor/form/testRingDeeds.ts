import {
  applyOperationPlan,
  type EditScope,
  normalizeDeletionTargets,
  type PlanOperation,
  reviewedDefinitions,
  type ScheduleItem,
} from '@/core';
import type { AgendaReminder, Appointment } from '@/core/edits/testAgenda';
import { placedReminder, withAlarm } from '../linked/reminderDraft';
import { changeAllDay } from './draftChanges';
import { makeReminder } from './reminderOffsets';
import {
  type DeedMaker,
  handOver,
  type Picked,
  randomMinute,
  remindersOf,
  rest,
  sameItem,
  saved,
  successor,
  whole,
} from './testEdits';

/** A form that edits from here on began with the title of this one. */
const takeTitle = ({ target, written }: Picked, series: readonly Appointment[]): void => {
  for (const each of series) each.title = target.title;
  written.own.title = undefined;
};

/** Lets a reminder ring as an alarm, or no longer. */
const switchAlarm: DeedMaker = (picked) => {
  const { target, stored, written, random } = picked;
  if (target.itemType !== 'reminder') return null;
  const scope = random.pick<EditScope>('occurrence', 'following', 'series');
  const alarm = !(scope === 'series' ? stored : target).alarm;
  const reached = { occurrence: [written], following: rest(picked), slot: [], series: sameItem(picked) }[
    scope
  ];
  return {
    name: `${scope}: alarm ${alarm}`,
    inApp: () => saved(picked, scope, (draft) => ({ ...draft, alarm })),
    onPaper: (after) => {
      const linked = remindersOf(picked, reached);
      if (scope === 'occurrence') {
        const ownAlarm = alarm || stored.alarm ? alarm : undefined;
        for (const each of linked) each.ownAlarm = ownAlarm;
        if (target.linkedEventId) return;
        written.edited = true;
        written.own = { ...written.own, title: target.title, alarm: ownAlarm };
        return;
      }
      for (const each of linked) each.alarm = alarm;
      if (target.linkedEventId) {
        const [reminder] = remindersOf(picked, [written]);
        if (scope === 'following' && reminder) reminder.ownAlarm = undefined;
        for (const each of linked) if (scope === 'following') each.itemId = successor(picked, after);
        return;
      }
      for (const each of reached) each.alarm = alarm;
      if (scope !== 'following') return;
      handOver(picked, after);
      takeTitle(picked, reached);
      written.own.alarm = undefined;
    },
  };
};

/** Changes the list of reminders in an event's form. */
const editList: DeedMaker = (picked) => {
  const { target, title, random, zone } = picked;
  if (target.itemType !== 'event') return null;
  const scope = random.pick<EditScope>('following', 'series');
  const series = scope === 'series' ? sameItem(picked) : rest(picked);
  const change = random.pick('add', 'remove', 'minutes', 'alarm');
  const minutesBefore = random.pick(0, 15, 1440, random.below(10_080));
  let id = `r${title}`;
  let alarm = false;
  return {
    get name() {
      return `${scope}: ${change} ${id} ${minutesBefore}`;
    },
    inApp: () =>
      saved(picked, scope, (draft) => {
        const listed = draft.linkedReminders ?? [];
        const { eventDate: date, startMinute, repeat, timeZone } = draft;
        const parent = { title: draft.title, date, startMinute, repeat, timeZone, allDay: draft.allDay };
        if (change === 'add') {
          const added = makeReminder(id, '', date, startMinute, timeZone || zone, repeat, minutesBefore);
          return { ...draft, linkedReminders: [...listed, added] };
        }
        const chosen = listed[random.below(listed.length)];
        if (!chosen) throw new Error('There is no reminder left.');
        id = chosen.id;
        alarm = !chosen.alarm;
        const changed = {
          remove: [],
          minutes: [placedReminder({ ...chosen, reminderOffsetMinutes: minutesBefore }, parent)],
          alarm: [withAlarm(chosen, alarm)],
        }[change];
        return {
          ...draft,
          linkedReminders: listed.flatMap((each) => (each === chosen ? changed : each)),
        };
      }),
    onPaper: (after) => {
      for (const each of series) {
        const added: AgendaReminder = { itemId: id, when: { minutesBefore } };
        if (change === 'add') each.reminders = [...each.reminders, added];
        if (change === 'remove') each.reminders = each.reminders.filter(({ itemId }) => itemId !== id);
        for (const reminder of each.reminders) {
          if (reminder.itemId !== id) continue;
          if (change === 'minutes') reminder.when = { minutesBefore };
          if (change === 'alarm') reminder.alarm = alarm;
        }
      }
      if (scope !== 'following') return;
      handOver(picked, after);
      takeTitle(picked, series);
    },
  };
};

const planned = (events: readonly ScheduleItem[], operations: PlanOperation[]): ScheduleItem[] =>
  applyOperationPlan(events, {
    executionId: 'execution',
    planId: 'plan',
    version: 1,
    operations,
    expected: reviewedDefinitions(events, operations),
  });

/** Many at once: the selected series get another category, or are deleted. */
const bulkChange: DeedMaker = ({ events, agenda, random }) => {
  const selected = events.filter(() => random.below(4) === 0);
  const isDeleted = random.below(3) === 0 && selected.length < 3;
  const targets = selected
    .filter(({ itemType }) => isDeleted || itemType === 'event')
    .map(({ id, date }) => ({ itemId: id, scope: 'series' as const, occurrenceKey: date }));
  if (targets.length === 0) return null;
  const ids = new Set(targets.map(({ itemId }) => itemId));
  return {
    name: `${isDeleted ? 'delete' : 'recategorise'} ${[...ids].join(', ')}`,
    inApp: () =>
      planned(
        events,
        isDeleted
          ? normalizeDeletionTargets(events, targets).map((target) => ({
              id: target.itemId,
              action: 'delete',
              target,
            }))
          : selected.flatMap((item) => {
              const target = targets.find(({ itemId }) => itemId === item.id);
              const after = { ...item, categoryId: 'work' };
              return target ? { id: item.id, action: 'update' as const, target, after } : [];
            }),
      ),
    onPaper: () => {
      if (!isDeleted) return;
      for (const each of agenda) {
        if (ids.has(each.itemId)) each.gone = true;
        each.reminders = each.reminders.filter(({ itemId }) => !ids.has(itemId));
      }
    },
  };
};

/** Lets one occurrence of an event last all day, or gives it an hour where the others do. */
const changeLength: DeedMaker = (picked) => {
  const { target, written, random } = picked;
  if (target.itemType !== 'event') return null;
  const allDay = !target.allDay;
  const startMinute = allDay ? 0 : randomMinute(random);
  return {
    name: `edit this one: ${allDay ? 'all day' : startMinute}`,
    inApp: () =>
      saved(picked, 'occurrence', (draft) => ({
        ...changeAllDay(draft, allDay, { ...whole, single: true }),
        startMinute,
      })),
    onPaper: () => {
      written.edited = true;
      written.own = { ...written.own, title: target.title, startMinute, allDay };
    },
  };
};

const makers = [changeLength, changeLength, switchAlarm, switchAlarm, editList, editList, bulkChange];

export const randomRingDeed: DeedMaker = (picked) =>
  makers[picked.random.below(makers.length)]?.(picked) ?? null;
