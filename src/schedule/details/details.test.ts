import { expect, it } from 'vitest';
import { displayOccurrencesForDate, type Occurrence, type RepeatRule, type ScheduleItem } from '@/core';
import { event, reminder } from '@/core/testItems';
import { repetitionDetails } from '@/wording/repetitionDetails';
import { linkedItems } from './linkedItems';
import { overlapDetail, reminderGroupView } from './reminderGroupTexts';

const zone = 'Asia/Shanghai';

const shown = (items: ScheduleItem[], id: string, date: string): Occurrence => {
  const found = displayOccurrencesForDate(items, date, zone).find((each) => each.id === id);
  if (!found) throw new Error('The item has no occurrence there.');
  return found;
};

it.each<[string, Partial<ScheduleItem>, Partial<ScheduleItem>, string, string]>([
  [
    'of the evening before',
    { startMinute: 15 },
    { date: '2026-01-04', reminderOffsetMinutes: 30 },
    '2026-01-12',
    '2026-01-11',
  ],
  [
    'of a moved occurrence',
    { exceptions: { '2026-01-12': { patch: { date: '2026-01-14' } } } },
    { reminderOffsetMinutes: 30 },
    '2026-01-14',
    '2026-01-14',
  ],
  [
    'at a time of its own, two days before',
    {},
    { date: '2026-01-03', startMinute: 600 },
    '2026-01-12',
    '2026-01-10',
  ],
  [
    'that was put off',
    {},
    { reminderOffsetMinutes: 0, exceptions: { '2026-01-12': { patch: { date: '2026-01-20' } } } },
    '2026-01-12',
    '2026-01-20',
  ],
])(
  'an event and its reminder %s find each other',
  (_, eventValues, reminderValues, eventDate, remindDate) => {
    const repeat = { frequency: 'weekly' } as const;
    const items = [
      event({ repeat, ...eventValues }),
      reminder({ repeat, linkedEventId: 'event', ...reminderValues }),
    ];
    const meeting = shown(items, 'event', eventDate);
    const linked = shown(items, 'reminder', remindDate);
    expect(linkedItems(meeting, items, zone).reminders).toMatchObject([{ occurrence: linked }]);
    expect(linkedItems(linked, items, zone).eventOccurrence).toEqual(meeting);
    expect(linkedItems(linked, items.slice(1), zone).event).toBeUndefined();
  },
);

it.each<[string, Partial<RepeatRule>]>([
  ['', {}],
  ['共 5 次 · 2026年2月1日之前', { count: 5, windowEnd: { date: '2026-02-01', keys: [] } }],
  [
    '至 2026年3月1日 · 2026年1月10日起 · 至 2026年2月1日（含当天）',
    {
      until: '2026-03-01',
      windowStart: { date: '2026-01-10', keys: [] },
      windowEnd: { date: '2026-02-01', keys: ['2026-02-01'] },
    },
  ],
])('tells a rule and its ending "%s" apart', (ending, values) => {
  const repeat = { frequency: 'daily', ...values } as const;
  expect(repetitionDetails({ repeat, date: '2026-01-05' })).toEqual({ title: '每天', ending });
});

it('lists reminders that share a mark by their times', () => {
  const items = [
    reminder({ id: 'b', title: '浇花', startMinute: 550, alarm: true }),
    reminder({ id: 'c', title: '吃药' }),
    reminder({ id: 'a', title: '取件' }),
  ];
  const group = (...ids: string[]) =>
    reminderGroupView(
      ids.map((id) => shown(items, id, '2026-01-05')),
      zone,
    );
  expect(group('c', 'a')).toMatchObject({
    title: '同时段的日程',
    subtitle: '1月5日周一 · 09:00 · 2 个提醒',
    rows: [{ item: { id: 'a' } }, { item: { id: 'c' } }],
  });
  expect(group('b', 'c')).toMatchObject({
    title: '时间相近的提醒',
    subtitle: '1月5日周一 · 2 个提醒',
    rows: [{}, { summary: '1月5日周一 · 09:10 · 闹钟' }],
  });
});

it('leaves a mark with events to another list', () => {
  const late = event({ startMinute: 1380, duration: 120, location: '家' });
  const continued = shown([late], 'event', '2026-01-06');
  expect(reminderGroupView([continued], zone)).toBeNull();
  expect(overlapDetail(continued)).toBe('00:00 · 120 分钟 · 家 · 接前一天');
});
