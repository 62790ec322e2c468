import { expect, it } from 'vitest';
import { displayOccurrencesForDate, type Occurrence, type ScheduleItem } from '@/core';
import { event } from '@/core/testItems';
import { createNavigationStore } from './navigationStore';

const zone = 'Asia/Shanghai';
const now = { date: '2026-01-05', minute: 600 };

const occurrence = (values: Partial<ScheduleItem> = {}): Occurrence => {
  const item = event(values);
  const [first] = displayOccurrencesForDate([item], item.date, zone);
  if (!first) throw new Error('The item has no occurrence.');
  return first;
};

it('starts one hour above the current time and scrolls there again on request', () => {
  const store = createNavigationStore(now);
  expect(store.scrollY.current).toBe(648);
  store.scrollToNow({ ...now, minute: 30 });
  expect(store.scrollY.current).toBe(0);
  store.scrollToNow(now);
  expect(store.snapshot().scrollRequest).toEqual({ id: 2, animated: true });
});

it('numbers detail requests from the one that waits', () => {
  const store = createNavigationStore(now);
  const requested = () => store.snapshot().detailRequest;
  store.openDetails(occurrence());
  store.openEditor(occurrence());
  expect(requested()).toMatchObject({ mode: 'edit', request: 2 });
  store.clearDetailRequest();
  store.openDetails(occurrence());
  expect(requested()).toMatchObject({ mode: 'details', request: 1 });
});

it.each([
  [{ startMinute: 600 }, 648],
  [{ startMinute: 30 }, 0],
  [{ startMinute: 600, allDay: true, duration: 1440 }, 0],
])('shows %o at the offset %d, and a late end of an older focus leaves the newer one', (values, offset) => {
  const store = createNavigationStore(now);
  store.showLanding([occurrence()], now);
  const landing = store.snapshot().landing?.request ?? 0;
  store.showInSchedule(occurrence());
  const older = store.snapshot().focus?.request ?? 0;
  expect(older).toBeGreaterThan(landing);
  const shown = occurrence({ ...values, date: '2026-02-01' });
  store.showInSchedule(shown);
  expect(store.scrollY.current).toBe(offset);
  store.clearFocus(older);
  expect(store.snapshot()).toMatchObject({ selected: '2026-02-01', landing: null, focus: { event: shown } });
});

it('never selects a day so late that the days after it could not be drawn', () => {
  const store = createNavigationStore(now);
  store.setSelected('9999-12-31');
  expect(store.snapshot().selected).toBe('9999-10-31');
});

it('merges changes while they are held, and lands nothing once they are undone', () => {
  const store = createNavigationStore(now);
  const [old, moved] = [event(), event({ date: '2026-01-07' })];
  const other = event({ id: 'other', date: '2026-01-06' });
  store.recordLanding([old], [moved], now, zone);
  expect(store.snapshot()).toMatchObject({ selected: '2026-01-07', landing: { phase: 'hold', count: 1 } });
  store.recordLanding([moved], [moved, other], now, zone);
  expect([...(store.snapshot().landing?.changes?.keys() ?? [])]).toEqual(['event', 'other']);
  expect(store.snapshot().selected).toBe('2026-01-06');
  store.recordLanding([moved, other], [old], now, zone);
  expect(store.snapshot().landing).toBeNull();
});

it('a playing landing is left alone by changes without a place, and replaced by others', () => {
  const store = createNavigationStore(now);
  const request = () => store.snapshot().landing?.request ?? 0;
  store.recordLanding([], [event()], now, zone);
  const first = request();
  store.playLanding(first - 1);
  expect(store.snapshot().landing?.phase).toBe('hold');
  store.playLanding(first);
  store.recordLanding([event()], [event({ title: '周会' })], now, zone);
  expect(store.snapshot().landing).toMatchObject({ request: first, phase: 'play' });
  store.recordLanding([event()], [event({ startMinute: 60 })], now, zone);
  expect(store.snapshot().landing).toMatchObject({ phase: 'hold', count: 1 });
  store.clearLanding(first);
  expect(request()).toBeGreaterThan(first);
  store.clearLanding();
  expect(store.snapshot().landing).toBeNull();
});

it.each([
  [['2026-01-02', '2026-01-01'], '2026-01-02'],
  [['2026-01-09', '2026-01-01', '2026-01-06'], '2026-01-06'],
])('of occurrences on %s it lands on %s', (dates, selected) => {
  const store = createNavigationStore(now);
  store.showLanding(
    dates.map((date, index) => occurrence({ id: `event-${index}`, date })),
    now,
  );
  expect(store.snapshot()).toMatchObject({ selected, landing: { changes: null, count: dates.length } });
  store.showLanding([], now);
  expect(store.snapshot().selected).toBe(selected);
});
