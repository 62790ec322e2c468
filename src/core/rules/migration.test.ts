import { describe, expect, it } from 'vitest';
import { event, frozen, reminder } from '../testItems';
import type { RepeatRule, ScheduleItem } from '../types';
import { migrateSchedulePatterns } from './migration';
import { validateRepeat } from './repeatRules';

const daily: RepeatRule = { frequency: 'daily' };
const cancelled = { cancelled: true };

const migrated = (...items: ScheduleItem[]): ScheduleItem[] => migrateSchedulePatterns(frozen(items));

describe('migrateSchedulePatterns', () => {
  it('names the time slot in the keys of an item and of its reminders', () => {
    const windowStart = { date: '2024-03-05', keys: ['2024-03-05'] };
    const parent = event({ date: '2024-03-01', repeat: daily, exceptions: { '2024-03-09': cancelled } });
    const linked = reminder({
      linkedEventId: parent.id,
      date: '2024-02-29',
      repeat: { ...daily, windowStart },
      exceptions: { '2024-03-08': cancelled, 'legacy-0/time-0/2024-03-10': {} },
    });
    const [first, second] = migrated(parent, linked);
    expect(first?.exceptions).toEqual({ 'legacy-0/time-0/2024-03-09': cancelled });
    expect(first?.repeat.windowStart).toBeUndefined();
    expect(second?.exceptions).toEqual({
      'legacy-0/time-0/2024-03-08': cancelled,
      'legacy-0/time-0/2024-03-10': {},
    });
    expect(second?.repeat).toEqual({
      ...first?.repeat,
      windowStart: { date: '2024-03-05', keys: ['legacy-0/time-0/2024-03-05'] },
    });
  });

  it('refuses a change of an occurrence that the rule does not have', () => {
    const item = event({
      date: '2024-03-01',
      repeat: { frequency: 'weekly' },
      exceptions: { '2024-03-09': cancelled },
    });
    expect(() => migrated(item)).toThrow(
      'Cannot migrate occurrence 2024-03-09: it has no unique time slot. The original data was kept.',
    );
  });

  it('leaves every valid rule valid, and one-time items as they are', () => {
    const thrice: RepeatRule = { frequency: 'monthly', on: { kind: 'dates', dates: [1, 11, 21] } };
    const long = { duration: 2880, startMinute: 0, allDay: true };
    const items = [
      event({ exceptions: { '2026-01-05': { done: '2026-01-05T01:00:00.000Z' } } }),
      event({ id: 'overlapping', repeat: daily, ...long }),
      event({ id: 'long', repeat: thrice, ...long }),
    ];
    const [once, ...repeating] = migrated(...items);
    expect(once).toEqual(items[0]);
    expect(repeating.map(({ repeat, date }) => [validateRepeat(repeat, date), repeat.allowOverlaps])).toEqual(
      [
        [null, true],
        [null, undefined],
      ],
    );
  });

  it('changes nothing the second time', () => {
    const once = migrated(event({ repeat: { ...daily, count: 3 }, exceptions: { '2026-01-06': cancelled } }));
    expect(migrated(...once)).toEqual(once);
  });
});
