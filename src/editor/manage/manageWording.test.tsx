import { expect, it } from 'vitest';
import type { RepeatRule, ScheduleItem } from '@/core';
import { event, reminder } from '@/core/testItems';
import type { EventCategory } from '@/data';
import { manageDetail, manageWhen } from './manageWording';

const categories: EventCategory[] = [{ id: 'work', name: '工作', colorId: 'blue', colorMode: 'fixed' }];
const provenance = { batchId: 'b1', source: 'ai', createdAt: '2026-03-01T00:00:00.000Z' } as const;
const weekly: RepeatRule = { frequency: 'weekly', interval: 2, weekdays: [5, 1] };
const ended: RepeatRule = { frequency: 'monthly', on: { kind: 'dates', dates: [5] }, until: '2026-04-01' };
const birthday = {
  frequency: 'yearly',
  patterns: [
    {
      id: 'p',
      recurrence: { frequency: 'yearly', interval: 1 },
      times: [{ id: 't', startMinute: 0, duration: 1440 }],
    },
  ],
} satisfies RepeatRule;
const linked = { itemType: 'reminder', linkedEventId: 'series', reminderOffsetMinutes: 1440 } as const;

const events: ScheduleItem[] = [
  event({ id: 'once', location: '门店', provenance }),
  event({ id: 'series', date: '2025-12-01', title: '例会', categoryId: 'work', repeat: weekly }),
  event({ id: 'ended', repeat: ended }),
  event({
    id: 'from here on',
    repeat: { frequency: 'daily', interval: 1, windowStart: { date: '2026-03-02', keys: ['2026-03-02'] } },
  }),
  event({ id: 'birthday', allDay: true, startMinute: 0, duration: 1440, repeat: birthday }),
  event({ id: 'abroad', repeat: { frequency: 'daily', interval: 1 }, timeZone: 'America/New_York' }),
  reminder({ id: 'linked', ...linked }),
  reminder({ id: 'lost', ...linked, linkedEventId: 'gone' }),
  reminder({ id: 'free', alarm: true }),
];

it.each([
  ['once', '1月5日周一 · 09:00–10:00 · 门店', '未分类 · 由 AI 导入'],
  ['series', '每 2 周 · 周一、周五 · 09:00–10:00', '工作 · 2025年12月1日起 · 1 个提醒'],
  ['ended', '每月 · 09:00–10:00', '未分类 · 1月5日 – 3月5日'],
  ['from here on', '每天 · 09:00–10:00', '未分类 · 3月2日起'],
  ['birthday', '每年 · 全天', '未分类 · 1月5日起'],
  ['abroad', '每天 · 09:00–10:00 · New York GMT-05:00', '未分类 · 1月5日起'],
  ['linked', '每次“例会”开始前 1 天 · 提醒', ''],
  ['lost', '提醒 · 关联事件不可用', ''],
  ['free', '1月5日周一 · 09:00 · 闹钟', ''],
])('words "%s"', (id, when, detail) => {
  const item = events.find((other) => other.id === id) ?? event();
  expect(manageWhen(item, events, '24h', 'Asia/Shanghai')).toBe(when);
  expect(manageDetail(item, events, categories, '2026-03-09', 'Asia/Shanghai')).toBe(detail);
});
