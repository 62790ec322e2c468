import { expect, it } from 'vitest';
import { conflictText, previewTexts, weekdaysText } from './ruleTexts';

const event = { allDay: false, itemType: 'event' } as const;

it('marks an occurrence that a clock change leaves out', () => {
  const instance = { date: '2026-03-08', key: 'k', startMinute: 150, duration: 60 };
  const lineIn = (zone: string, allDay = false) =>
    previewTexts([instance], { ...event, allDay }, zone, '24h')[0];
  expect(lineIn('America/New_York')).toContain('已跳过');
  expect(lineIn('Asia/Shanghai')).toMatch(/02:30–03:30$/);
  expect(lineIn('America/New_York', true)).toMatch(/全天$/);
});

it('tells the occurrences of a yearly rule apart', () => {
  const linesOf = (...dates: string[]) =>
    previewTexts(
      dates.map((date) => ({ date, key: date, startMinute: 540, duration: 60 })),
      event,
      'Asia/Shanghai',
      '24h',
    );
  expect(linesOf('2026-03-10', '2027-03-10')).toEqual([
    '2026年3月10日周二 · 09:00–10:00',
    '2027年3月10日周三 · 09:00–10:00',
  ]);
  expect(linesOf('2026-03-10', '2026-03-17')[0]).toBe('3月10日周二 · 09:00–10:00');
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
