/*
 * Builds summary blocks grouped by day, week or category, plus one that found nothing. Small
 * helpers turn short lists of minutes and events into groups with dated keys. The totals of a
 * block are written out by hand beside its groups, so whoever edits a group has to adjust them as
 * well.
 */
import { addDays, type DateKey } from '@/core';
import type { B2Block } from '@/data/schemas';
import { ZONE } from './agendaSamples';
import { type Samples, samplesOf } from './samples';

type Summary = Extract<B2Block, { type: 'summary' }>;
type Group = Summary['groups'][number];

const summary = (values: Omit<Summary, 'type' | 'timeZone'>): Summary => ({
  type: 'summary',
  timeZone: ZONE,
  ...values,
});

const MONDAY = '2026-10-26';
const thisWeek = { from: MONDAY, to: '2026-11-01', group: 'day' as const };
/**
 * Starts on a Thursday, while the weekly groups are keyed by Mondays; the first key, 28 September,
 * therefore lies before the range.
 */
const october = { from: '2026-10-01', to: '2026-10-31', group: 'week' as const };

/** One group for each step of days, from how many minutes and events it held. */
const groupsFrom = (first: DateKey, step: number, amounts: readonly (readonly [number, number])[]): Group[] =>
  amounts.map(([minutes, events], index) => ({ key: addDays(first, step * index), minutes, events }));

/**
 * Source of both the legend and the Kind type, so a new category is added here first.
 */
const kinds = [
  { key: 'work', label: 'Work', colorId: 'sky' },
  { key: 'study', label: 'Study', colorId: 'lavender' },
  { key: 'home', label: 'Personal', colorId: 'apricot' },
  { key: 'gym', label: 'Exercise', colorId: 'sage' },
] as const;

type Kind = (typeof kinds)[number]['key'];

/**
 * Takes label and colour from the list above by key.
 */
const kindOf = (key: Kind, minutes: number, events: number): Group => ({
  ...kinds.find((kind) => kind.key === key),
  key,
  minutes,
  events,
});

/**
 * Monday to Sunday, each with its events and its minutes by category. The minutes add up to 390 +
 * 300 + 180 + 510 + 150 + 210 + 0 = 1740 and the events to 19, the totals of 'All by day'.
 */
const mixedDays: readonly [events: number, minutes: Partial<Record<Kind, number>>][] = [
  [4, { work: 270, study: 75, gym: 45 }],
  [3, { work: 165, study: 135 }],
  [2, { work: 120, home: 60 }],
  [5, { work: 420, study: 60, gym: 30 }],
  [2, { work: 90, home: 60 }],
  [3, { home: 150, gym: 60 }],
  [0, {}],
];

/**
 * The minutes of a day are the sum of its parts: 270 + 75 + 45 = 390 on Monday. An empty day gets
 * 0 and no segments key at all.
 */
const mixedDay = ([events, parts]: (typeof mixedDays)[number], index: number): Group => {
  const segments = Object.entries(parts).map(([key, minutes]) => ({ key, minutes }));
  return {
    key: addDays(MONDAY, index),
    minutes: segments.reduce((sum, { minutes }) => sum + minutes, 0),
    events,
    ...(segments.length > 0 && { segments }),
  };
};

/**
 * Starts on a Monday, so the remainders 5 and 6 are weekends and stay empty. The other days vary
 * without a list of numbers: index 3 gives 150 + 210 = 360, and index 4 wraps round to 150 + 40 =
 * 190.
 */
const fortnight = Array.from({ length: 14 }, (_, index): [number, number] =>
  index % 7 > 4 ? [0, 0] : [150 + ((70 * index) % 240), 3],
);

/** Each way to sum up a stretch of time. */
export const summaries: Samples<Summary> = samplesOf({
  'By day': summary({
    ...thisWeek,
    category: { name: 'Work', colorId: 'sky' },
    colorId: 'sky',
    minutes: 1320,
    events: 8,
    groups: groupsFrom(MONDAY, 1, [
      [300, 2],
      [270, 2],
      [150, 1],
      [540, 2],
      [60, 1],
      [0, 0],
      [0, 0],
    ]),
  }),
  'All by day': summary({
    ...thisWeek,
    minutes: 1740,
    events: 19,
    legend: [...kinds],
    groups: mixedDays.map(mixedDay),
  }),
  'By category': summary({
    from: '2026-10-19',
    to: '2026-10-25',
    group: 'category',
    minutes: 1965,
    events: 21,
    groups: [kindOf('work', 1080, 9), kindOf('study', 570, 6), kindOf('gym', 180, 3), kindOf('home', 135, 3)],
  }),
  'Count by week': summary({
    ...october,
    title: 'yoga',
    colorId: 'sage',
    minutes: 560,
    events: 8,
    groups: groupsFrom('2026-09-28', 7, [
      [60, 1],
      [120, 2],
      [140, 2],
      [120, 2],
      [120, 1],
    ]),
  }),
  'Two weeks': summary({
    from: '2026-10-19',
    to: '2026-11-01',
    group: 'day',
    minutes: 2700,
    events: 30,
    groups: groupsFrom('2026-10-19', 1, fortnight),
  }),
  'Nothing found': summary({ ...october, title: 'sailing', minutes: 0, events: 0, groups: [] }),
});
