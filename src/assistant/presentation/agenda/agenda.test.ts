/*
 * Tests how a day's cards and pending changes become agenda rows, and what is derived from those
 * rows: counts, labels, the shared axis and the bar. Helpers turn clock times into event cards and
 * rows back into short texts, so that expectations read like a timetable. Times inside rows are
 * minutes from the start of the day.
 */
import { expect, it } from 'vitest';
import type { ScheduleItem } from '@/core';
import type { B2AgendaPending, B2Card } from '@/data/schemas';
import { change, eventCard, proposal } from '../../testRecords';
import { agendaAxis, agendaBar, axisLabels } from './agendaAxis';
import { agendaChanges } from './agendaChanges';
import { agendaCount, countLabel } from './agendaCount';
import { compactLabel, freeTopSpacing } from './agendaLabels';
import type { ReplyAgendaRow } from './agendaRow';
import { agendaRows, visibleAgendaRows } from './agendaRows';
import { agendaView } from './agendaView';

const zone = 'Asia/Shanghai';
const date = '2026-01-05';

/** An event from one clock time to another. */
const from = (id: string, start: string, end: string, values: Partial<ScheduleItem> = {}) => {
  // Hours past 24 are allowed and mean the next day: "25:00" is minute 1500, so 22:00 to 25:00
  // starts at 1320 and lasts 180 minutes.
  const [startMinute, endMinute] = [start, end].map((time) => {
    const [hour = 0, minute = 0] = time.split(':').map(Number);
    return hour * 60 + minute;
  });
  const duration = (endMinute ?? 0) - (startMinute ?? 0);
  return eventCard({ id, title: id, startMinute, duration, ...values });
};

const time = (minute: number): string => `${Math.floor(minute / 60)}:${String(minute % 60).padStart(2, '0')}`;

/** Rows as short texts: "甲 9:00–10:00", "空 10:00–12:00", "冲突 2". */
const written = (rows: readonly ReplyAgendaRow[]): string[] =>
  rows.map((row) => {
    if (row.kind === 'conflict') return `冲突 ${row.count}`;
    const name =
      row.kind === 'free' ? '空' : row.card.kind === 'event' ? row.card.value.title : row.card.kind;
    // A negative start marks an all-day row, which has no clock times to print.
    return `${name} ${row.start < 0 ? '全天' : `${time(row.start)}–${time(row.end)}`}`;
  });

/**
 * `on` chooses the day to lay out, so the same cards can be viewed from the following day.
 */
const rowsOf = (cards: B2Card[], pending: B2AgendaPending[] = [], range?: [number, number], on = date) =>
  agendaRows(
    on,
    cards,
    zone,
    '24h',
    range && { startMinute: range[0], endMinute: range[1] },
    agendaChanges(pending, proposal()),
  );

/**
 * 540 and 600 are 9:00 and 10:00, the place that the event leaves for 14:00.
 */
const moved: B2AgendaPending = {
  id: 'change',
  action: 'move',
  target: { itemId: '甲', occurrenceKey: date },
  card: from('甲', '14:00', '15:00'),
  from: { date, start: 540, end: 600, timeZone: zone },
};

// Each entry gives a name, cards, pending changes, an optional range in minutes and the expected
// rows. A gap of 20 minutes yields no free row, one of 60 does. In the case of the moved item, the
// leaving row stays listed while free time runs through its old place, from 9:00 to 11:00. In the
// conflict case the first and third events do not touch, but both overlap the second, so all three
// count as one group, summed up after its items.
it.each<[string, B2Card[], B2AgendaPending[], [number, number] | undefined, string[]]>([
  [
    'short gaps are none',
    [from('甲', '9:00', '10:00'), from('乙', '10:20', '11:00'), from('丙', '12:00', '13:00')],
    [],
    undefined,
    ['甲 9:00–10:00', '乙 10:20–11:00', '空 11:00–12:00', '丙 12:00–13:00'],
  ],
  ['an empty range is free', [], [], [540, 1080], ['空 9:00–18:00']],
  [
    'a range may end with the day',
    [from('甲', '9:00', '23:00')],
    [],
    [540, 1440],
    ['甲 9:00–23:00', '空 23:00–24:00'],
  ],
  [
    'nothing is known of a day without a range',
    [eventCard({ allDay: true, title: '假' })],
    [],
    undefined,
    ['假 全天'],
  ],
  [
    'a moved item leaves its old place free',
    [from('甲', '9:00', '10:00'), from('乙', '11:00', '12:00')],
    [moved],
    [480, 900],
    ['空 8:00–9:00', '甲 9:00–10:00', '空 9:00–11:00', '乙 11:00–12:00', '空 12:00–14:00', '甲 14:00–15:00'],
  ],
  [
    'a short piece before a leaving item goes with the rest',
    [from('前', '8:00', '9:00'), from('甲', '9:10', '9:30'), from('后', '9:45', '10:00')],
    [{ ...moved, action: 'delete', card: undefined }],
    undefined,
    ['前 8:00–9:00', '甲 9:10–9:30', '空 9:00–9:45', '后 9:45–10:00'],
  ],
  [
    'items that meet make one group',
    [from('甲', '9:00', '11:00'), from('乙', '10:00', '12:00'), from('丙', '11:30', '13:00')],
    [],
    undefined,
    ['甲 9:00–11:00', '乙 10:00–12:00', '丙 11:30–13:00', '冲突 3'],
  ],
])('%s', (_, cards, pending, range, expected) => {
  expect(written(rowsOf(cards, pending, range))).toEqual(expected);
});

it('says of a moved item where it was and where it will be', () => {
  // Collects role and note from item rows alone; free and conflict rows are dropped. An item
  // without a change gives two undefined values.
  const notes = (pending: B2AgendaPending) =>
    rowsOf([from('甲', '9:00', '10:00')], [pending]).flatMap((row) =>
      row.kind === 'item' ? [[row.change?.role, row.change?.note]] : [],
    );
  expect(notes(moved)).toEqual([
    ['leaving', '将移至 14:00 · 未保存'],
    ['new', '未保存 · 原为 09:00'],
  ]);
  // Once saved, the old place speaks of a finished move and the new one no longer names the former
  // time.
  expect(notes({ ...moved, state: 'saved' })).toEqual([
    ['leaving', '已移至 14:00'],
    ['new', '已保存'],
  ]);
  // A withdrawn change leaves the item where it is.
  expect(notes({ ...moved, state: 'withdrawn' })).toEqual([
    [undefined, undefined],
    ['new', '已撤回'],
  ]);
  // The new place lies on another day, so this day keeps just the leaving row, and its note must
  // name the date.
  const tomorrow = { ...moved, card: eventCard({ id: '甲', date: '2026-01-06', allDay: true }) };
  expect(notes(tomorrow)).toEqual([['leaving', '将移至 1月6日周二 全天 · 未保存']]);
});

it('finds a change open, updated or withdrawn as the proposal has it now', () => {
  const pending: B2AgendaPending[] = [{ id: 'change', action: 'create', card: eventCard() }];
  // Matches one pending creation against the current proposal: equal content is pending, a
  // duration of 90 minutes in place of the original is updated, and a missing change or proposal
  // is withdrawn.
  const status = (current: ReturnType<typeof proposal> | null) => agendaChanges(pending, current)[0]?.status;
  expect(status(proposal([change({ afterEvent: eventCard().value })]))).toBe('pending');
  expect(status(proposal([change({ afterEvent: eventCard({ duration: 90 }).value })]))).toBe('updated');
  expect(status(proposal([]))).toBe('withdrawn');
  expect(status(null)).toBe('withdrawn');
});

it('a new item tells what it overlaps, and is no part of a conflict', () => {
  // Without a target the change replaces nothing, so the existing event stays as a plain row
  // beside the new one.
  const rows = rowsOf(
    [from('甲', '9:00', '10:00')],
    [{ ...moved, card: from('新', '9:30', '10:30'), target: undefined }],
  );
  expect(written(rows)).toEqual(['甲 9:00–10:00', '新 9:30–10:30']);
  // The overlap is the shared part, 9:30 to 10:00, and not the whole of either event.
  expect(rows[1]).toMatchObject({ overlap: { title: '甲', start: 570, end: 600 } });
});

it('an event past midnight lies on both days', () => {
  // Ends at minute 1500. The first day shows it cut at 1440, the second shows the remaining 0 to
  // 60.
  const late = from('晚', '22:00', '25:00');
  expect(rowsOf([late])[0]).toMatchObject({
    start: 1320,
    end: 1440,
    crosses: true,
    context: '1月6日周二 01:00 结束',
  });
  expect(rowsOf([late], [], undefined, '2026-01-06')[0]).toMatchObject({
    start: 0,
    end: 60,
    timeLabel: 'Until',
  });
  // The end is exclusive: an event that stops exactly at midnight leaves no row on the next day.
  expect(rowsOf([from('晚', '22:00', '24:00')], [], undefined, '2026-01-06')).toEqual([]);
});

it('shows days on which midnight is skipped', () => {
  // In Cairo this day begins at 1:00 because the clock jumps over the first hour. Free time must
  // start there although the range asks for minute 0.
  const event = eventCard({ date: '2026-04-24', timeZone: 'Africa/Cairo' });
  const range = { startMinute: 0, endMinute: 1440 };
  const rows = agendaRows('2026-04-24', [event], 'Africa/Cairo', '24h', range);
  expect(written(rows)).toEqual(['空 1:00–9:00', '例会 9:00–10:00', '空 10:00–24:00']);
});

it('a cut list keeps conflicts and drops free time at its end', () => {
  const rows = rowsOf([
    from('甲', '9:00', '10:00'),
    from('乙', '9:30', '10:00'),
    from('丙', '12:00', '13:00'),
  ]);
  // The limit of 2 counts items, so the conflict row comes on top of it. The free time from 10:00
  // to 12:00 would end the list and is left out.
  expect(written(visibleAgendaRows(rows, 2))).toEqual(['甲 9:00–10:00', '乙 9:30–10:00', '冲突 2']);
  // When all items fit, the very same array comes back.
  expect(visibleAgendaRows(rows, 3)).toBe(rows);
});

it('counts items once and changes by what became of them', () => {
  // Lasts until 6:00 the next day and so has a row on both days, yet is counted once.
  const long = from('长', '22:00', '30:00');
  const created = (id: string, state?: 'saved'): B2AgendaPending => ({
    id,
    action: 'create',
    card: from(id, '8:00', '9:00'),
    state,
  });
  // Only the first change is in the proposal and counts as unsaved; the second counts as saved by
  // its own state.
  const changes = agendaChanges([created('a'), created('b', 'saved')], proposal([change({ id: 'a' })]));
  const days = [date, '2026-01-06'].map((day) => agendaRows(day, [long], zone, '24h', undefined, changes));
  expect(countLabel(agendaCount(days))).toBe('1 项 · 1 项未保存 · 1 项已保存');
  expect(countLabel(agendaCount([[]]))).toBe('暂无日程');
});

// Columns are start, end, compact and the expected labels. From 480 to 1200 the first step giving
// at most three parts is 240 minutes. A full day would need four parts of 360, so it falls back to
// six-hour steps without a label at the end.
it.each([
  [480, 1200, false, [480, 720, 960, 1200]],
  [0, 1440, false, [0, 360, 720, 1080]],
  [420, 1200, false, [420, 780, 1140]],
  [480, 600, false, [480, 540, 600]],
  [480, 1200, true, [480, 840, 1200]],
])('writes hours over an axis from %i to %i', (start, end, compact, labels) => {
  expect(axisLabels(start, end, compact)).toEqual(labels);
});

it('draws a day as a bar on the axis of all days', () => {
  const created = { ...moved, action: 'create' as const };
  const rows = rowsOf([from('甲', '7:15', '9:00'), from('乙', '9:20', '10:00')], [created]);
  const slot = { date, start: 930, end: 960, timeZone: zone };
  // The earliest event, at 7:15, rounds down to 420. Nothing runs past 20:00, so the end stays at
  // 1200.
  const axis = agendaAxis([rows], [slot]);
  expect(axis).toMatchObject({ start: 420, end: 1200 });
  const bar = agendaBar(rows, axis, [slot]);
  // The free pieces 7:00–7:15 and 9:00–9:20 are under 30 minutes and melt into the busy stretch.
  // 15:00–15:30 is exactly 30 and stays free.
  expect(bar.map(({ kind, start, end }) => `${kind} ${time(start)}–${time(end)}`)).toEqual([
    'busy 7:00–10:00',
    'free 10:00–14:00',
    'proposed 14:00–15:00',
    'free 15:00–15:30',
    'proposed 15:30–16:00',
    'free 16:00–20:00',
  ]);
  // The spoken label names busy and proposed stretches and leaves free ones out.
  expect(compactLabel(date, '2 项', bar, '24h')).toBe(
    '1月5日星期一，2 项，已有安排：07:00到10:00，建议时间：14:00到15:00和15:30到16:00',
  );
});

it('gives longer free time more room', () => {
  // Up to an hour gets the smallest room, and 900 minutes gets no more than 400.
  expect([20, 60, 75, 180, 400, 900].map(freeTopSpacing)).toEqual([4, 4, 8, 12, 16, 16]);
});

it('makes a view again only when its open changes may have changed', () => {
  const block = { type: 'agenda' as const, timeZone: zone, days: [{ date, cards: [eventCard()] }] };
  const open = { ...block, pending: [moved] };
  const [one, other] = [proposal(), proposal([])];
  // Without pending changes the proposal has no influence, so even a different one returns the
  // same view object.
  expect(agendaView(block, one, '24h')).toBe(agendaView(block, other, '24h'));
  expect(agendaView(open, one, '24h')).toBe(agendaView(open, one, '24h'));
  expect(agendaView(open, one, '24h')).not.toBe(agendaView(open, other, '24h'));
});
