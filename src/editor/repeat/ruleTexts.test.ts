import { expect, it } from 'vitest';
import type { RepeatRule } from '@/core';
import { itemRepeatText } from './itemRepeatText';
import { conflictText, previewText, weekdaysText } from './ruleTexts';

const event = { allDay: false, itemType: 'event' } as const;

it('marks an occurrence that a clock change leaves out', () => {
  const instance = { date: '2026-03-08', key: 'k', startMinute: 150, duration: 60 };
  const lineIn = (zone: string, allDay = false) => previewText(instance, { ...event, allDay }, zone, '24h');
  expect(lineIn('America/New_York')).toContain('已跳过');
  expect(lineIn('Asia/Shanghai')).toMatch(/02:30–03:30$/);
  expect(lineIn('America/New_York', true)).toMatch(/全天$/);
});

it('names the schedules of a conflict as the page numbers them', () => {
  const patterns = ['schedule-a', 'schedule-ab'].map((id) => ({
    id,
    recurrence: { frequency: 'daily' as const },
    times: [],
  }));
  const conflict = {
    kind: 'overlap' as const,
    date: '2026-03-09',
    first: 'schedule-ab · 09:00–10:00',
    second: 'schedule-a · 09:30–10:30',
  };
  const lines = conflictText(conflict, patterns).split('\n');
  expect(lines.slice(1)).toEqual(['规则 2 · 09:00–10:00', '规则 1 · 09:30–10:30']);
});

it('lists weekdays in a sentence', () => {
  expect([[], [0], [0, 1, 3]].map(weekdaysText)).toEqual(['', '星期日', '星期日、星期一和星期三']);
});

it('gives the times of a rule as its item has them', () => {
  const ruleAt = (startMinute: number, duration: number): RepeatRule => ({
    frequency: 'daily',
    patterns: [
      {
        id: 'p',
        recurrence: { frequency: 'daily', interval: 1 },
        times: [{ id: 't', startMinute, duration }],
      },
    ],
  });
  const textOf = (rule: RepeatRule, item: Parameters<typeof itemRepeatText>[2]) =>
    itemRepeatText(rule, '2026-03-09', item, '24h');
  expect(textOf(ruleAt(0, 1440), { ...event, allDay: true })).toBe('每天 · 全天');
  expect(textOf(ruleAt(540, 1), { allDay: false, itemType: 'reminder' })).toBe('每天 · 09:00');
  expect(textOf(ruleAt(540, 60), event)).toBe('每天 · 09:00–10:00');
});
