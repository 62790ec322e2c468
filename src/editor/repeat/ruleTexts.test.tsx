import { expect, it } from 'vitest';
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
