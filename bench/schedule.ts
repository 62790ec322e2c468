/*
 * Builds the made-up schedule that the benches work on. One seeded random source is handed through
 * all the helpers, so the same date gives the same items each time. Each item starts as an event,
 * may be turned into a reminder, and at set places gets a repeat rule with exceptions; some events
 * are followed by a linked reminder. Any draw added, removed or moved shifts all later ones and so
 * changes the schedule.
 */
import { addDays } from '@/core/clock/dateKeys';
import { nextRepeatInstances } from '@/core/rules/schedulePatterns';
import { type Random, randomFrom } from '@/core/rules/testRules';
import type {
  DateKey,
  OccurrenceException,
  OccurrenceExceptions,
  Recurrence,
  RepeatRule,
  ScheduleItem,
  TimeSlot,
} from '@/core/types';

/**
 * Fixed, so that runs on different days measure the same items. The browser bench passes the
 * current date instead, as the app there goes by the real clock.
 */
export const TODAY: DateKey = '2026-03-09';
export const VIEWER_ZONE = 'Asia/Shanghai';

const ITEMS = 2000;

const titles = [
  '跟进王女士护肤疗程',
  '门店例会',
  '给李先生送样品',
  '瑜伽课',
  '新品培训',
  '生日聚会',
  '复诊',
] as const;
const places = ['', '', '上海市静安区南京西路 1266 号', '线上会议', '门店二楼'] as const;

const recurrence = ({ below, pick }: Random): Recurrence => {
  const weekday = below(7);
  // All candidates are built before one is picked, so their draws happen whichever is chosen.
  return pick<Recurrence>(
    { frequency: 'weekly', interval: 1, weekdays: [weekday] },
    { frequency: 'weekly', interval: 2, weekdays: [weekday] },
    { frequency: 'weekly', interval: 1, weekdays: [1, 3, 5] },
    { frequency: 'daily', interval: 1 + below(3) },
    { frequency: 'monthly', interval: 1, on: { kind: 'dates', dates: [1 + below(31)] } },
    { frequency: 'monthly', interval: 1, on: { kind: 'weekday', ordinal: -1, weekday } },
    { frequency: 'yearly', interval: 1 },
  );
};

/** One or two patterns with one or two times each; no two times start together. */
function rule(random: Random, { date, duration, allDay }: ScheduleItem): RepeatRule {
  const { below, pick } = random;
  // Slots lie 200 minutes apart and the random part stays below 190, so they can't meet: slot 0
  // starts from 420 to 609, slot 1 from 620 to 809, slot 3 from 1020 to 1209.
  const slot = (index: number): TimeSlot => ({
    id: `time-${index}`,
    startMinute: allDay ? 0 : 420 + index * 200 + below(190),
    duration,
  });
  // Cutting at 0 keeps both times, cutting at 1 only the second.
  const times = allDay ? [slot(0)] : [slot(0), slot(1)].slice(below(2));
  const first = { id: 'morning', recurrence: recurrence(random), times };
  const second = { id: 'evening', recurrence: recurrence(random), times: [slot(3)] };
  return {
    frequency: first.recurrence.frequency,
    patterns: allDay ? [first] : pick([first], [first], [first, second]),
    ...pick({}, {}, { until: addDays(date, 900) }, { count: 400 }),
    allowOverlaps: true,
    dstPolicy: { missing: 'skip', ambiguous: 'earlier' },
  };
}

/** Some occurrences done, deleted or moved, as a year of use leaves them. */
function exceptions({ below }: Random, item: ScheduleItem, today: DateKey): OccurrenceExceptions {
  const changed = nextRepeatInstances(item.date, item.repeat, item, addDays(today, -200), 120).flatMap(
    ({ key, date, startMinute }): [string, OccurrenceException][] => {
      // Of 100 chances, 4 delete the occurrence and 4 move it to the next day at the same time,
      // still under its original key. With the other 92, a reminder before today is marked done
      // and anything else stays as it is.
      const chance = below(100);
      if (chance < 4) return [[key, { cancelled: true }]];
      if (chance < 8) return [[key, { patch: { date: addDays(date, 1), startMinute, allDay: false } }]];
      // Date keys are written year first with leading zeros, so comparing them as text compares
      // the days.
      const isDone = item.itemType === 'reminder' && date < today;
      return isDone ? [[key, { done: `${date}T02:30:00.000Z` }]] : [];
    },
  );
  return Object.fromEntries(changed);
}

function event({ below, pick }: Random, id: string, today: DateKey): ScheduleItem {
  // About one event in twelve lasts whole days, one to three of them; two days give a duration of
  // 2880 minutes from minute 0.
  const days = below(12) === 0 ? 1 + below(3) : 0;
  // Dates reach from 500 days before today to 299 days after it.
  return {
    id,
    title: `${pick(...titles)} ${below(1000)}`,
    location: pick(...places),
    date: addDays(today, below(800) - 500),
    startMinute: days > 0 ? 0 : 420 + below(900),
    duration: days > 0 ? days * 1440 : pick(30, 60, 60, 90, 600),
    itemType: 'event',
    categoryId: pick('personal', 'meeting', 'follow-up'),
    allDay: days > 0,
    repeat: { frequency: 'none' },
    reminders: pick([], [10], [60, 1440]),
    colorId: null,
    revision: below(9),
    timeZone: pick(VIEWER_ZONE, VIEWER_ZONE, VIEWER_ZONE, 'America/New_York', 'Europe/London'),
    ...(below(3) === 0 && { note: '上次聊到孩子升学，下次带上新的小样。喜欢淡香，不吃辣。' }),
  };
}

const asReminder = (item: ScheduleItem): ScheduleItem => ({
  ...item,
  startMinute: item.allDay ? 600 : item.startMinute,
  duration: 1,
  itemType: 'reminder',
  categoryId: null,
  allDay: false,
  reminders: [0],
});

/** A reminder some minutes before its event, or at a set time the day before. */
const linkedReminder = ({ below, pick }: Random, parent: ScheduleItem): ScheduleItem => ({
  ...asReminder(parent),
  id: `${parent.id}-reminder`,
  linkedEventId: parent.id,
  titleFromEvent: true,
  exceptions: undefined,
  ...pick<Partial<ScheduleItem>>(
    { reminderOffsetMinutes: pick(10, 30, 60, 1440) },
    { date: addDays(parent.date, -1), startMinute: 1200 + below(60) },
  ),
});

/** The same schedule around a date at every call: 2,000 items, a tenth of them repeating, in three zones. */
export function benchSchedule(today = TODAY): ScheduleItem[] {
  // A new source with the same seed at each call; a shared one would give every caller different
  // items.
  const random = randomFrom(1);
  const { below } = random;
  const items: ScheduleItem[] = [];
  while (items.length < ITEMS) {
    const plain = event(random, `item-${items.length}`, today);
    const item = below(4) === 0 ? asReminder(plain) : plain;
    if (items.length % 10 === 0) {
      // The rule must be set first: the exceptions are drawn from the occurrences it yields.
      item.repeat = rule(random, item);
      item.exceptions = exceptions(random, item, today);
    }
    items.push(item);
    if (item.itemType === 'event' && below(5) === 0) items.push(linkedReminder(random, item));
  }
  // With 1,999 items, an event and its reminder make 2,001. The cut then drops the reminder and
  // never the event it belongs to.
  return items.slice(0, ITEMS);
}
