import { describe, expect, it } from 'vitest';
import { addDays } from '../clock/dateKeys';
import { randomFrom } from '../rules/testRules';
import { event, frozen, reminder } from '../testItems';
import { randomSchedule } from '../testSchedules';
import type { DateKey, Occurrence, OccurrenceException, ScheduleItem } from '../types';
import { displayOccurrencesForDate, occurrencesForDate } from './occurrences';
import { plainDisplay, plainOccurrences } from './testExpansion';

const SHANGHAI = 'Asia/Shanghai';
const NEW_YORK = 'America/New_York';

/** Where each occurrence stands on the day: "start+duration", with "…" before those that began earlier. */
const places = (occurrences: readonly Occurrence[]): string =>
  occurrences
    .map(({ displayContinued, displayStartMinute, displayDuration }) =>
      [displayContinued ? '…' : '', displayStartMinute, '+', displayDuration].join(''),
    )
    .join(' ');

describe('occurrences on a date', () => {
  const daily = (exceptions: Record<string, OccurrenceException>) =>
    event({ date: '2024-03-01', repeat: { frequency: 'daily' }, startMinute: 540, exceptions });
  const wholeDays = event({ date: '2024-03-09', allDay: true, startMinute: 0, duration: 2880 });
  const late = event({ date: '2024-03-09', startMinute: 1380, duration: 120 });
  const inNewYork = (date: DateKey, startMinute: number, duration: number) =>
    event({ date, startMinute, duration, timeZone: NEW_YORK });

  it.each<[string, ScheduleItem, Record<DateKey, string>]>([
    ['of whole days', wholeDays, { '2024-03-09': '0+1440', '2024-03-10': '…0+1440', '2024-03-11': '' }],
    ['that runs past midnight', late, { '2024-03-09': '1380+60', '2024-03-10': '…0+60', '2024-03-11': '' }],
    [
      'with a moved occurrence',
      daily({ '2024-03-09': { patch: { date: '2024-03-12', startMinute: 600 } } }),
      { '2024-03-09': '', '2024-03-12': '540+60 600+60' },
    ],
    [
      'with a deleted occurrence',
      daily({ '2024-03-09': { cancelled: true } }),
      { '2024-03-09': '', '2024-03-10': '540+60' },
    ],
    ['over an hour that the clock skips', inNewYork('2024-03-10', 90, 60), { '2024-03-10': '90+120' }],
    ['in an hour that the clock skips', inNewYork('2024-03-10', 150, 60), { '2024-03-10': '' }],
    ['in an hour that the clock repeats', inNewYork('2024-11-03', 110, 20), { '2024-11-03': '110+20' }],
  ])('shows an item %s', (_, item, expected) => {
    for (const [date, text] of Object.entries(expected)) {
      expect(places(occurrencesForDate([item], date, NEW_YORK)), date).toBe(text);
    }
  });

  it('names a moved occurrence by its rule date', () => {
    const item = daily({ '2024-03-09': { done: '2024-03-09T09:00:00.000Z', patch: { date: '2024-03-12' } } });
    const moved = occurrencesForDate([item], '2024-03-12').find(({ doneAt }) => doneAt);
    expect(moved).toMatchObject({
      date: '2024-03-01',
      actualDate: '2024-03-12',
      occurrenceDate: '2024-03-09',
      occurrenceKey: '2024-03-09',
      occurrenceId: 'event:2024-03-09',
    });
  });

  it('reaches the last day that has a date', () => {
    const last = event({ date: '9999-12-31', startMinute: 1380, duration: 120 });
    expect(places(displayOccurrencesForDate([last], '9999-12-31', SHANGHAI))).toBe('1380+60');
  });

  it('keeps an occurrence in a skipped hour for those who ask', () => {
    const kept = occurrencesForDate([inNewYork('2024-03-10', 150, 60)], '2024-03-10', undefined, true);
    expect(places(kept)).toBe('150+60');
    expect(kept[0]).not.toHaveProperty('startInstant');
  });

  it.each(['2024-3-9', '2023-02-29'])('refuses the date %s', (date) => {
    expect(() => occurrencesForDate([], date)).toThrow();
    expect(() => displayOccurrencesForDate([], date, SHANGHAI)).toThrow();
  });
});

describe("occurrences on the viewer's clock", () => {
  const evening = event({ date: '2024-03-09', startMinute: 1200, timeZone: NEW_YORK });

  it('stand where the clock shows their instant', () => {
    expect(displayOccurrencesForDate([evening], '2024-03-09', SHANGHAI)).toEqual([]);
    const [shown] = displayOccurrencesForDate([evening], '2024-03-10', SHANGHAI);
    expect(shown).toMatchObject({ displayStartMinute: 540, actualDate: '2024-03-09', startMinute: 1200 });
  });

  it("places a linked reminder by its event's zone", () => {
    const linked = reminder({ linkedEventId: 'event', date: '2024-03-09', startMinute: 1140 });
    expect(places(displayOccurrencesForDate([linked, evening], '2024-03-10', SHANGHAI))).toBe('480+1 540+60');
  });

  it('tell whole days from times for each occurrence, whatever the item is', () => {
    const weekly = { ...evening, repeat: { frequency: 'weekly' as const } };
    const becameDays = { allDay: true, startMinute: 0, duration: 2880 };
    const becameTimed = { allDay: false, startMinute: 1200, duration: 60 };
    const items = [
      { ...weekly, id: 'a', exceptions: { '2024-03-16': { patch: becameDays } } },
      { ...weekly, ...becameDays, id: 'b', exceptions: { '2024-03-16': { patch: becameTimed } } },
    ];
    const shown = (date: DateKey) => places(displayOccurrencesForDate(items, date, SHANGHAI));
    expect(shown('2024-03-16')).toBe('0+1440');
    expect(shown('2024-03-17')).toBe('…0+1440 480+60');
  });
});

describe('the expansion as a whole', () => {
  it.each([
    [NEW_YORK, '2026-03-08'],
    [NEW_YORK, '2026-11-01'],
    ['Europe/London', '2026-03-29'],
    ['Europe/London', '2026-10-25'],
    ['Australia/Lord_Howe', '2026-04-05'],
    // Clocks that skip midnight, and one that skipped a whole day.
    ['Africa/Cairo', '2026-04-24'],
    ['Asia/Beirut', '2026-03-29'],
    ['Pacific/Apia', '2011-12-30'],
    [SHANGHAI, '2026-05-01'],
  ])('equals the plain one in %s around %s', (zone, changeDate) => {
    for (let seed = 0; seed < 6; seed++) {
      const { items, viewerZone } = randomSchedule(seed, zone, changeDate);
      for (let days = -2; days <= 3; days++) {
        const date = addDays(changeDate, days);
        const context = `seed ${seed}, ${date}`;
        const all = [
          [occurrencesForDate(items, date, viewerZone), plainOccurrences(items, date, viewerZone)],
          [
            occurrencesForDate(items, date, viewerZone, true),
            plainOccurrences(items, date, viewerZone, true),
          ],
          [displayOccurrencesForDate(items, date, viewerZone), plainDisplay(items, date, viewerZone)],
        ];
        for (const [shown, plain] of all) expect(shown, context).toStrictEqual(plain);
      }
    }
  });

  it('follows a schedule through its changes', () => {
    const random = randomFrom(7);
    const dates = Array.from({ length: 12 }, (_, days) => addDays('2026-03-02', days));
    const families = Array.from({ length: 12 }, (_, seed) =>
      randomSchedule(seed, NEW_YORK, '2026-03-08').items.map((item) => ({
        ...item,
        id: `${seed} ${item.id}`,
        ...(item.linkedEventId && { linkedEventId: `${seed} ${item.linkedEventId}` }),
      })),
    );
    let items: readonly ScheduleItem[] = frozen(families.flat());
    const shown = (list: readonly ScheduleItem[]) =>
      dates.map((date) => [
        occurrencesForDate(list, date, SHANGHAI),
        displayOccurrencesForDate(list, date, SHANGHAI),
      ]);

    for (let change = 0; change < 24; change++) {
      const before = items;
      const shownBefore = shown(before);
      const changed = random.below(items.length);
      const date = dates[random.below(dates.length)] ?? '';
      items = frozen(
        random.pick(
          before.filter((_, index) => index !== changed),
          before.map((item, index) => (index === changed ? { ...item, date, title: '改过' } : item)),
          [...before.slice(0, changed), event({ id: `new ${change}`, date }), ...before.slice(changed)],
        ),
      );
      expect(shown(items), `change ${change}`).toStrictEqual(shown(structuredClone(items)));
      if (change % 6 === 0) expect(shown(before), `back before change ${change}`).toStrictEqual(shownBefore);
    }
  });

  it('hands out the same list again for days that a change leaves as they were', () => {
    const items = Array.from({ length: 60 }, (_, index) =>
      event({ id: `event ${index}`, date: addDays('2026-03-01', index) }),
    );
    const onDate = (list: ScheduleItem[], date: DateKey) => displayOccurrencesForDate(list, date, SHANGHAI);
    const [before, other] = [onDate(items, '2026-03-05'), onDate(items, '2026-03-09')];
    const next = items.map((item) => (item.date === '2026-03-09' ? { ...item, title: '改过' } : item));
    expect(onDate(next, '2026-03-05')).toBe(before);
    expect(onDate(next, '2026-03-09')).not.toEqual(other);
  });

  it('recovers from an item that cannot be read', () => {
    const items = Array.from({ length: 60 }, (_, index) =>
      event({ id: `event ${index}`, date: '2026-03-05' }),
    );
    const count = (list: ScheduleItem[]) => displayOccurrencesForDate(list, '2026-03-05', SHANGHAI).length;
    expect(count(items)).toBe(60);
    const broken = items.map((item, index) => (index === 30 ? { ...item, date: '2026-02-30' } : item));
    expect(() => count(broken)).toThrow('Choose a valid calendar date.');
    expect(() => count(broken)).toThrow('Choose a valid calendar date.');
    expect(count(items)).toBe(60);
  });
});
