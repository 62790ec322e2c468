import { describe, expect, it } from 'vitest';
import { day as plainDay } from '../testItems';
import type { MatterDay } from '../types';
import {
  calendarAge,
  matterDayCount,
  matterDayDate,
  matterDayMilestones,
  matterDaysOnDate,
  sortMatterDays,
} from './countDays';
import { changeMatterDays, readMatterDays } from './matterDayRecord';

const day = (values: Partial<MatterDay> = {}): MatterDay =>
  plainDay({ id: 'd', title: '生日', targetDate: '2026-03-20', ...values });

it.each([
  ['yearly', '2024-02-29', '2026-02-28', '2026-02-28'],
  ['yearly', '2024-02-29', '2026-03-01', '2027-02-28'],
  ['monthly', '2026-01-31', '2026-02-15', '2026-02-28'],
  ['monthly', '2026-01-31', '2026-03-01', '2026-03-31'],
  ['monthly', '2026-05-31', '2026-03-01', '2026-05-31'],
  ['none', '2026-01-31', '2026-03-01', '2026-01-31'],
] as const)('counts a %s day of %s on %s to %s', (repeat, targetDate, today, date) => {
  expect(matterDayDate(day({ repeat, targetDate }), today)).toBe(date);
});

it('takes the age from the earlier date, with months cut to their length', () => {
  expect(calendarAge('2026-02-28', '2024-02-29')).toEqual({ years: 2, months: 0, days: 0, totalMonths: 24 });
  expect(calendarAge('2026-01-31', '2026-02-27')).toMatchObject({ months: 0, days: 27 });
});

it.each([
  ['weeks', '2026-03-08', ['1周 5天', '后', true]],
  ['weeks', '2026-03-06', ['2', '周后', false]],
  ['days', '2026-03-20', ['今天', '', false]],
  ['days', '2026-03-21', ['1', '天前', false]],
  ['ymd', '2024-01-10', ['2年 2个月 10天', '后', true]],
] as const)('words a count in %s on %s', (unit, today, [value, label, compound]) => {
  expect(matterDayCount(day({ unit }), today)).toMatchObject({ value, label, compound });
});

it('marks the last and next thousand days and year', () => {
  const marks = matterDayMilestones(day({ count: 'since', targetDate: '2023-05-10' }), '2026-03-20');
  expect(
    marks.map(({ label, date, remaining, progress }) => [
      label,
      date,
      remaining,
      Number(progress.toFixed(4)),
    ]),
  ).toEqual([
    ['3 年', '2026-05-10', 51, 0.9535],
    ['2,000 天', '2028-10-30', 955, 0.5225],
    ['2 年', '2025-05-10', -314, 1],
    ['1,000 天', '2026-02-03', -45, 1],
  ]);
});

it('sorts pinned days first, then the nearest, ahead before past', () => {
  const days = [
    day({ id: 'past', targetDate: '2026-03-17' }),
    day({ id: 'ahead', targetDate: '2026-03-23' }),
    day({ id: 'far', targetDate: '2027-01-01', pinned: true }),
  ];
  expect(sortMatterDays(days, '2026-03-20').map(({ id }) => id)).toEqual(['far', 'ahead', 'past']);
});

it('finds the days of a date, counting up or down, from their first date on', () => {
  const days = [
    day({ id: 'monthly', targetDate: '2026-01-31', repeat: 'monthly', count: 'since' }),
    day({ id: 'once', targetDate: '2026-02-28' }),
    day({ id: 'archived', targetDate: '2026-02-28', archived: true }),
    day({ id: 'later', targetDate: '2027-02-28', repeat: 'yearly' }),
  ];
  expect(matterDaysOnDate(days, '2026-02-28').map(({ id }) => id)).toEqual(['monthly', 'once']);
});

describe('stored days', () => {
  const changed = '此倒数日已更改，请重新打开后保存。';
  const unreadable = '无法读取此倒数日，请重新加载后再编辑。';

  it.each([
    ['a GIF', day({ photoUri: 'data:image/gif;base64,AA' }), unreadable],
    ['a faint shade', day({ overlay: 0.2 }), unreadable],
    ['no real date', day({ targetDate: '2026-02-30' }), 'Choose a valid calendar date.'],
  ])('with %s are refused', (_, stored, message) => {
    expect(() => readMatterDays(JSON.stringify([stored]))).toThrow(message);
  });

  it('change only from the state that the change knows', () => {
    const days = [day()];
    expect(
      changeMatterDays(days, { before: day(), after: day({ title: '新', revision: 2 }) })[0]?.title,
    ).toBe('新');
    expect(changeMatterDays(days, { before: day(), after: null })).toEqual([]);
    expect(() => changeMatterDays(days, { before: day({ title: '旧' }), after: null })).toThrow(changed);
    expect(() => changeMatterDays(days, { before: day(), after: day() })).toThrow(changed);
    expect(() => changeMatterDays(days, { before: null, after: day() })).toThrow(changed);
    expect(days).toEqual([day()]);
  });
});
