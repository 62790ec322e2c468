import { expect, it } from 'vitest';
import { displayOccurrencesForDate, type RepeatRule } from '@/core';
import { event, reminder } from '@/core/testItems';
import { asSeen, deletionDetail } from './deletionChoice';

const zone = 'Asia/Shanghai';
const repeat: RepeatRule = { frequency: 'weekly' };
const events = [
  event({ id: 'lesson', title: '健身', repeat }),
  reminder({ id: 'bell', repeat, startMinute: 510, linkedEventId: 'lesson', reminderOffsetMinutes: 30 }),
];

it.each([
  ['series', '每次“健身”开始前 30 分钟 · 提醒'],
  ['occurrence', '2026年1月12日 · 08:30'],
] as const)('names a linked reminder by its own times: %s', (scope, detail) => {
  const target = displayOccurrencesForDate(events, '2026-01-12', zone).find(({ id }) => id === 'bell');
  const item = events.find(({ id }) => id === 'bell');
  if (!target) throw new Error('It does not come on that day.');
  expect(deletionDetail(target, item, scope, null, { events, format: '24h', zone })).toBe(detail);
});

it('names an occurrence by the day and time at which a traveller sees it', () => {
  const home = events.map((item) => ({ ...item, timeZone: zone }));
  const away = 'America/Los_Angeles';
  const [lesson] = displayOccurrencesForDate(home, '2026-01-11', away).filter(({ id }) => id === 'lesson');
  const detail =
    lesson &&
    deletionDetail(asSeen(lesson, away), home[0], 'occurrence', null, {
      events: home,
      format: '24h',
      zone: away,
    });
  expect(detail).toBe('2026年1月11日 · 17:00–18:00');
});
