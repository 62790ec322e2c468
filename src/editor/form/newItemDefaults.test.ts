import { expect, it } from 'vitest';
import { defaultCategoryId, defaultStart } from './newItemDefaults';
import { makeReminder } from './reminderOffsets';

it.each([
  ['10:00:00', '2026-01-05', 660],
  ['10:20:00', '2026-01-05', 660],
  ['22:59:00', '2026-01-05', 1380],
  ['23:00:00', '2026-01-05', 1380],
  ['23:00:01', '2026-01-05', 1385],
  ['23:56:00', '2026-01-06', 0],
])('a new item made at %s starts on %s at minute %i', (time, date, minute) => {
  const now = Date.parse(`2026-01-05T${time}+08:00`);
  expect(defaultStart('2026-01-05', 'Asia/Shanghai', now)).toEqual({ date, minute });
  expect(defaultStart('2026-02-01', 'Asia/Shanghai', now)).toEqual({ date: '2026-02-01', minute: 540 });
});

it('takes the last used category while there is one', () => {
  expect(defaultCategoryId(['a', 'b'], 'b')).toBe('b');
  expect(defaultCategoryId(['a', 'b'], 'gone')).toBe('a');
  expect(defaultCategoryId([], 'gone')).toBeNull();
});

it('a reminder may ring the evening before', () => {
  const made = makeReminder('r', '', '2026-01-05', 10, 'Asia/Shanghai', { frequency: 'none' });
  expect(made).toMatchObject({ date: '2026-01-04', startMinute: 1435, reminderOffsetMinutes: 15 });
});
