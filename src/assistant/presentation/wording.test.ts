import { expect, it } from 'vitest';
import { durationText, presentationCards } from '@/wording';
import { eventCard } from '../testRecords';
import { seriesChangeText, seriesProgressText, seriesSegments } from './cardWording';
import { choiceSlots, optionMessage } from './choice';
import { freeSegments, shareWindows } from './freeTime';
import type { BlockOf } from './replyTypes';
import { shareMessage } from './shareMessage';
import { summaryBars, summaryHeader, summaryLabel, summaryRange } from './summary';
import { clock, dotJoin, replyLanguage, shortHours } from './wording';
import { zoneName } from './zoneName';

const zone = 'Asia/Shanghai';

it('words times and lengths', () => {
  expect([0, 1439, 1440, 1500].map((minute) => clock(minute, '24h'))).toEqual([
    '00:00',
    '23:59',
    '24:00',
    '24:00',
  ]);
  expect(clock(1440, '12h')).toBe(clock(0, '12h'));
  expect([0, 90, 120].map(durationText)).toEqual(['0 分钟', '1 小时 30 分钟', '2 小时']);
  expect([0, 45, 90, 125].map(shortHours)).toEqual(['–', '45 分钟', '1.5 小时', '2.1 小时']);
  expect([dotJoin(['', 'A', undefined, 'B']), dotJoin([])]).toEqual(['A · B', '']);
  expect(['ok 9:30', '好 9:30'].map(replyLanguage)).toEqual(['en', 'zh']);
});

it('folds a reminder away under its event, and only there', () => {
  const early = eventCard({ startMinute: 10, date: '2026-01-06' });
  const reminder = eventCard({
    id: 'reminder',
    itemType: 'reminder',
    linkedEventId: 'event',
    startMinute: 1420,
    reminderOffsetMinutes: 30,
  });
  expect(presentationCards([reminder, early])).toEqual([early]);
  const other = eventCard();
  expect(presentationCards([other, reminder])).toEqual([other, reminder]);
  const parent = { value: other.value, category: null, actualDate: '2026-01-05' };
  expect(presentationCards([other, { ...reminder, parent }])).toEqual([other]);
});

it('tells how far a series has come and what changed in it', () => {
  expect(seriesSegments(3, 5)).toHaveLength(8);
  expect(seriesSegments(41, 0)).toEqual([{ kind: 'past', weight: 41 }]);
  expect([seriesProgressText(12), seriesProgressText(3, 5)]).toEqual([
    '已过 12 次 · 无结束日期',
    '剩余 5 次，共 8 次 · 已过 3 次',
  ]);
  const to = { date: '2026-01-06', start: 600, end: 660, timeZone: zone };
  const text = (date: string) => seriesChangeText({ date, kind: 'moved', to }, '24h');
  expect([text('2026-01-06'), text('2026-01-05')]).toEqual([
    '改至 10:00–11:00',
    '改至 1月6日周二 · 10:00–11:00',
  ]);
});

const day = {
  kind: 'availability' as const,
  date: '2026-03-10',
  timeZone: zone,
  start: 540,
  end: 1080,
  minutes: 60,
  windows: [
    { start: 780, end: 1020 },
    { start: 1080, end: 1140 },
  ],
  busy: [
    { start: 480, end: 660 },
    { start: 600, end: 630 },
  ],
};
const suggested = { date: '2026-03-10', start: 840, end: 900, timeZone: zone };

it('cuts the suggested time out of the free time', () => {
  expect(freeSegments(day, suggested).map(({ kind, start, end }) => [kind, start, end])).toEqual([
    ['busy', 540, 660],
    ['free', 660, 840],
    ['suggested', 840, 900],
    ['free', 900, 1080],
  ]);
  expect(shareWindows([day], suggested)).toEqual([
    { ...suggested, suggested: true },
    { date: '2026-03-10', start: 1080, end: 1140 },
  ]);
});

it('writes a message that offers times', () => {
  const options = { language: 'zh', zoneName: '中国标准时间', weekStart: 1, format: '24h' } as const;
  const [tuesday, sunday] = [
    { date: '2026-03-10', start: 840, end: 930 },
    { date: '2026-03-15', start: 840, end: 930 },
  ];
  expect(shareMessage([tuesday, sunday], { ...options, today: '2026-03-02' })).toBe(
    '我下周这几个时间方便（中国标准时间）：\n• 3月10日 周二 14:00–15:30\n• 3月15日 周日 14:00–15:30\n你看哪个时间合适？',
  );
  // Weeks that begin on Sunday part the two.
  const lines = (windows: (typeof tuesday)[], today: string, weekStart: 0 | 1 = 1) =>
    shareMessage(windows, { ...options, language: 'en', today, weekStart }).split('\n');
  expect(lines([tuesday, sunday], '2026-03-09', 0)[0]).toBe('我在以下时间有空（中国标准时间）：');
  expect(lines([tuesday], '2026-03-09')).toEqual([
    '本周我在以下时间有空（中国标准时间）：',
    '• 3月10日周二 14:00–15:30',
    '如此时间方便，请告诉我。',
  ]);
});

it('names a zone, or gives its id', () => {
  expect([zoneName(zone, 'zh'), zoneName('Mars/Base', 'zh')]).toEqual(['中国标准时间', 'Mars/Base']);
});

const summary: BlockOf<'summary'> = {
  type: 'summary',
  timeZone: zone,
  from: '2026-03-09',
  to: '2026-03-10',
  group: 'day',
  minutes: 150,
  events: 3,
  legend: [{ key: 'work', label: '工作', colorId: 'sage' }],
  groups: [
    {
      key: '2026-03-09',
      minutes: 120,
      events: 1,
      segments: [
        { key: 'work', minutes: 90 },
        { key: 'x', minutes: 30 },
      ],
    },
    { key: '2026-03-10', minutes: 0, events: 0 },
  ],
};

it('sums up time, or how often a title came', () => {
  const bars = summaryBars(summary, true);
  expect(bars.map(({ label, value, share }) => [label, value, share])).toEqual([
    ['周一', '2 小时', 1],
    ['周二', '–', 0],
  ]);
  expect(summaryLabel(summary, bars)).toBe(
    '全部分类，3月9日周一 – 3月10日周二：2 小时 30 分钟 已安排 · 3 条日程。周一 2 小时：工作 1 小时 30 分钟，其他 30 分钟。周二 无',
  );
  const titled = { ...summary, title: ' yoga ' };
  expect(summaryHeader(titled)).toMatchObject({
    heading: 'Yoga',
    total: '3 次',
    detail: '已安排 · 2 小时 30 分钟',
  });
  expect(summaryBars(titled, false).map(({ label, value }) => [label, value])).toEqual([
    ['周一 9', '1'],
    ['周二 10', '–'],
  ]);
  expect([summaryRange('2026-02-01', '2026-02-28'), summaryRange('2026-03-01', '2026-03-30')]).toEqual([
    '2026年2月',
    '3月1日周日 – 3月30日周一',
  ]);
});

it('offers all times of a choice until one is picked', () => {
  const option = (id: string, start: number) => ({
    id,
    label: id,
    conflicts: [],
    slot: { ...suggested, start },
  });
  const choice = { type: 'choice' as const, id: 'c', options: [option('a', 600), option('b', 660)] };
  const starts = (blocks: Parameters<typeof choiceSlots>[0], sending?: string) =>
    choiceSlots(blocks, sending).map(({ start }) => start);
  expect([starts([choice]), starts([choice], 'b'), starts([{ ...choice, selected: 'a' }], 'b')]).toEqual([
    [600, 660],
    [660],
    [600],
  ]);
  expect(optionMessage(option('a', 600), '24h')).toBe('3月10日周二 · 10:00–15:00');
});
