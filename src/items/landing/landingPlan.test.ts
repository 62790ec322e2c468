import { expect, it } from 'vitest';
import type { ScheduleItem } from '@/core';
import { event, reminder } from '@/core/testItems';
import { landingAnchor } from './landingAnchor';
import { landingBefore, landingChanges, mergeLandingChanges } from './landingChanges';
import { landingPlan, landingScroll } from './landingPlan';

const zone = 'Asia/Shanghai';
const days = ['2026-01-05', '2026-01-06', '2026-01-07'];

const plan = (before: ScheduleItem[], after: ScheduleItem[]) =>
  landingPlan({
    before,
    after,
    changes: landingChanges(before, after),
    days,
    zone,
    hourHeight: 72,
    width: 120,
  });

const events = (count: number, values: Partial<ScheduleItem> = {}): ScheduleItem[] =>
  Array.from({ length: count }, (_, index) =>
    event({ id: `event-${index}`, startMinute: 60 * index, duration: 30, ...values }),
  );

it('carries a one-off event across days, and moves the neighbour that gets its room', () => {
  const neighbour = event({ id: 'neighbour' });
  const { cards, rings, hidden, count, span } = plan(
    [event(), neighbour],
    [event({ date: '2026-01-07', startMinute: 840 }), neighbour],
  );
  expect(cards.map(({ kind, delay, ring }) => [kind, delay, ring])).toEqual([
    ['move', 0, true],
    ['reflow', 0, false],
  ]);
  expect(cards[0]).toMatchObject({ from: { day: 0, columns: 2 }, to: { day: 2, columns: 1 } });
  expect([rings.size, hidden.size, count, span]).toEqual([1, 2, 1, { start: 540, end: 900 }]);
});

it('lets new ones enter and deleted ones leave, and nothing move for a new title', () => {
  const created = plan([], [event()]);
  expect(created.cards).toMatchObject([{ kind: 'enter', from: null, ring: true }]);
  const deleted = plan([event()], []);
  expect(deleted.cards).toMatchObject([{ kind: 'exit', to: null, ring: false }]);
  expect([deleted.rings.size, deleted.hidden.size]).toEqual([0, 0]);
  const renamed = plan([event()], [event({ title: '周会' })]);
  expect([renamed.cards.length, renamed.rings.size, renamed.span]).toEqual([0, 0, null]);
});

it('staggers the cards up to the fifth step, and a linked reminder lands with its event', () => {
  const alert = reminder({ linkedEventId: 'event-4', reminderOffsetMinutes: 200, startMinute: 40 });
  const { cards } = plan([], [...events(6), alert]);
  const delays = Object.fromEntries(cards.map(({ after, delay }) => [after?.id, delay]));
  expect(delays).toEqual({
    'event-0': 0,
    'event-1': 40,
    'event-2': 80,
    'event-3': 120,
    'event-4': 160,
    'event-5': 160,
    reminder: 160,
  });
});

it('more cards than the limit are shown by their rings alone', () => {
  expect(plan([], events(8)).cards).toHaveLength(8);
  const { cards, hidden, rings, count } = plan([], events(9));
  expect([cards.length, hidden.size, rings.size, count]).toEqual([0, 0, 9, 9]);
});

it('an event that runs past midnight has a card for each of its days', () => {
  const late = event({ startMinute: 1380, duration: 180 });
  expect(plan([], [late]).cards.map(({ to }) => to?.day)).toEqual([0, 1]);
});

it('the occurrence of a split series is known again by its place in the series', () => {
  const series = event({ repeat: { frequency: 'daily', until: '2026-01-06' } });
  const part = event({ id: 'part', seriesRootId: 'event', date: '2026-01-06', startMinute: 600 });
  const { cards } = plan(
    [series],
    [{ ...series, repeat: { frequency: 'daily', until: '2026-01-05' } }, part],
  );
  expect(cards).toMatchObject([{ kind: 'move', before: { id: 'event' }, after: { id: 'part' } }]);
});

it('anchors on the first change from today on and counts that day', () => {
  const changes = (after: ScheduleItem[]) => landingChanges([], after);
  const anchor = (after: ScheduleItem[], today: string) =>
    landingAnchor([], after, changes(after), today, zone);
  const after = [event({ date: '2026-01-01' }), event({ id: 'next', date: '2026-01-08' })];
  expect(anchor(after, '2026-01-05')).toMatchObject({ occurrence: { id: 'next' }, count: 1 });
  expect(anchor(after, '2026-02-05')).toMatchObject({ occurrence: { id: 'next' } });
  expect(anchor([], '2026-01-05')).toBeNull();
  const old = event({ date: '2020-01-01', repeat: { frequency: 'weekly' } });
  expect(anchor([old], '2026-01-05')).toMatchObject({ occurrence: { displayDate: '2026-01-07' } });
});

it('keeps the first known state of a change while merging, and sees later edits', () => {
  const [x, y, z] = ['甲', '乙', '丙'].map((title) => event({ title }));
  if (!x || !y || !z) throw new Error('Three items are needed.');
  const held = landingChanges([x], [y]);
  expect(mergeLandingChanges(held, landingChanges([y], [x])).size).toBe(0);
  const merged = mergeLandingChanges(held, landingChanges([y], [z]));
  expect(merged.get('event')).toEqual({ before: x, after: z });
  expect(landingBefore([z], merged)).toEqual({ events: [x], current: true });
  expect(landingBefore([y], merged).current).toBe(false);
});

it.each([
  ['below the view', { start: 540, end: 600 }, 0, 384],
  ['in view', { start: 540, end: 600 }, 500, 500],
  ['taller than the view', { start: 120, end: 1200 }, 0, 288],
  ['none', null, 77, 77],
])('scrolls to a span %s', (_name, span, current, offset) => {
  const window = { viewport: 600, content: 1792, hourHeight: 72, anchorMinute: 300 };
  expect(landingScroll({ span, current, ...window })).toBe(offset);
});
