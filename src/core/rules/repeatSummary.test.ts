import { expect, it } from 'vitest';
import type { RepeatRule } from '../types';
import { repeatSummary } from './repeatSummary';

const slot = { id: 't', startMinute: 540, duration: 60 };

it.each<[string, RepeatRule]>([
  ['不重复', { frequency: 'none' }],
  ['每天', { frequency: 'daily' }],
  ['每 3 天', { frequency: 'daily', interval: 3 }],
  ['每天 · 共 10 次', { frequency: 'daily', count: 10 }],
  ['每年 · 至 2026年5月1日', { frequency: 'yearly', until: '2026-05-01' }],
  ['每周一、三、五', { frequency: 'weekly', weekdays: [5, 3, 1] }],
  ['每 2 周的周日、周一', { frequency: 'weekly', interval: 2, weekdays: [0, 1] }],
  [
    '每周一 23:00–01:00（次日）',
    { frequency: 'weekly', weekdayTimes: [{ weekday: 1, startMinute: 1380, duration: 120 }] },
  ],
  ['每月 1、15 日', { frequency: 'monthly', on: { kind: 'dates', dates: [15, 1] } }],
  [
    '每 2 个月最后一个星期五',
    { frequency: 'monthly', interval: 2, on: { kind: 'weekday', ordinal: -1, weekday: 5 } },
  ],
  [
    '每天 · 09:00–10:00、20:00–21:00；每周六 · 09:00–09:00（+1 天） · 共 4 次',
    {
      frequency: 'daily',
      patterns: [
        {
          id: 'a',
          recurrence: { frequency: 'daily' },
          times: [slot, { ...slot, id: 'u', startMinute: 1200 }],
        },
        { id: 'b', recurrence: { frequency: 'weekly', weekdays: [6] }, times: [{ ...slot, duration: 1440 }] },
      ],
      count: 4,
    },
  ],
])('%s', (summary, rule) => {
  expect(repeatSummary(rule, '2024-01-01')).toBe(summary);
});
