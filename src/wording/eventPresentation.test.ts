import { expect, it } from 'vitest';
import type { ScheduleItem } from '@/core';
import { event, reminder } from '@/core/testItems';
import {
  eventPresentation,
  eventStartSummary,
  type OccurrencePresentation,
  type PresentationOptions,
} from './eventPresentation';

const zone = 'Asia/Shanghai';
const newYork = 'America/New_York';
const day = { allDay: true, startMinute: 0 };

it.each<[string, ScheduleItem, string, Partial<OccurrencePresentation>, PresentationOptions?]>([
  [
    'one whole day, the same in every zone',
    event({ ...day, duration: 1440, timeZone: newYork }),
    zone,
    {
      primary: '2026年1月5日周一',
      secondary: '全天',
      summary: '1月5日 · 全天',
      zone: undefined,
      original: undefined,
    },
  ],
  [
    'whole days over the turn of a year',
    event({ ...day, date: '2025-12-31', duration: 2880 }),
    zone,
    { primary: '2025年12月31日–2026年1月1日 · 全天 · 2 天', secondary: '2025年', endDate: '2026-01-01' },
  ],
  [
    'an evening that ends the next day',
    event({ startMinute: 1320, duration: 180 }),
    zone,
    { primary: '1月5日 22:00 → 1月6日 01:00', secondary: '2026年', time: '22:00–01:00' },
  ],
  [
    'an event that ends on its day, with weekdays',
    event({ timeZone: zone }),
    zone,
    { summary: '1月5日周一 · 09:00–10:00', zone: 'Shanghai GMT+08:00', original: undefined },
    { weekday: true },
  ],
  [
    'an event of another zone',
    event({ startMinute: 1200, timeZone: newYork }),
    zone,
    {
      primary: '2026年1月6日周二',
      time: '09:00–10:00',
      original: '2026年1月5日周一 · 20:00–21:00 · New York GMT-05:00',
    },
  ],
  [
    'an event that ends on the next day of its own zone',
    event({ startMinute: 1410, timeZone: newYork }),
    zone,
    { original: '2026年1月5日周一 · 23:30–2026年1月6日周二 · 00:30 · New York GMT-05:00' },
  ],
  [
    'an event across a change of the clock',
    event({ date: '2026-03-08', startMinute: 60, duration: 120, timeZone: newYork }),
    newYork,
    { secondary: '01:00–04:00 · New York GMT-05:00 → GMT-04:00', zoneChanges: true },
  ],
  [
    'a reminder of another zone',
    reminder({ timeZone: zone }),
    'UTC',
    { time: '01:00', zone: 'UTC GMT', original: '2026年1月5日周一 · 09:00 · Shanghai GMT+08:00' },
  ],
  [
    'a start that the clock skips, told as it is',
    event({ date: '2026-03-08', startMinute: 150, timeZone: newYork }),
    zone,
    { primary: '2026年3月8日周日', time: '02:30–03:30', startMinute: 150, original: undefined },
  ],
])('words %s', (_, item, viewerZone, expected, options) => {
  expect(eventPresentation(item, viewerZone, '24h', options)).toMatchObject(expected);
});

it('tells the start in short, by the clock that the user prefers', () => {
  const start = (item: ScheduleItem) => eventStartSummary(eventPresentation(item, zone, '12h'), '12h');
  expect(start(event({ startMinute: 780 }))).toBe('1月5日 · 下午1:00');
  expect(start(event({ ...day, duration: 1440 }))).toBe('1月5日 · 全天');
});
