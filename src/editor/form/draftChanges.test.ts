import { expect, it } from 'vitest';
import { event } from '@/core/testItems';
import {
  changeCrossDay,
  changeDate,
  changeDuration,
  changeEnd,
  changeEndTime,
  changeItemType,
  changeStart,
  makeSeriesAllDay,
  shownEndMinute,
} from './draftChanges';
import { draftEnd, type EventDraft, openDraft } from './eventDraft';
import { formSubject } from './formSubject';

const form = { isProposal: false, single: false };
const proposal = { isProposal: true, single: false };

/** An hour from 22:00 on. */
const evening = (values: Partial<EventDraft> = {}): EventDraft => {
  const preset = event({ startMinute: 1320, timeZone: 'Asia/Shanghai' });
  const subject = formSubject({ preset, handsOver: false }, []);
  const sources = { subject, date: preset.date, events: [], categories: [], zone: 'Asia/Shanghai' };
  const draft = openDraft({ ...sources, lastEventCategoryId: null, now: 0, newId: () => '' });
  return { ...draft, ...values };
};

type Step = (draft: EventDraft) => EventDraft;

it.each<[string, Step[], Partial<EventDraft>]>([
  ['a later start passes midnight', [(d) => changeStart(d, 1410, form)], { duration: 60, crossDay: true }],
  [
    'going back leaves the end on the next day',
    [(d) => changeStart(d, 1410, form), (d) => changeStart(d, 1320, form)],
    { crossDay: true },
  ],
  ['a length decides about the day', [(d) => changeDuration(d, 120, form)], { crossDay: true }],
  ['a later end', [(d) => changeEndTime(d, 1410, form)], { duration: 90, crossDay: false }],
  [
    'the switch takes the end to the next day and back',
    [(d) => changeCrossDay(d, true, form), (d) => changeCrossDay(d, false, form)],
    { duration: 60, crossDay: false },
  ],
  [
    'an end after midnight, once the switch is on',
    [(d) => changeEndTime(d, 30, form), (d) => changeCrossDay(d, true, form)],
    { duration: 150, endDraft: null, rangeProblem: '' },
  ],
  [
    'an end date before the start, until the event moves as well',
    [
      (d) => changeCrossDay(d, true, form),
      (d) => changeEnd(d, '2026-01-03', form),
      (d) => changeDate(d, '2026-01-02', form),
    ],
    { duration: 1500, endDraft: null, rangeProblem: '' },
  ],
  [
    'a missing switch is missed on every day',
    [(d) => changeEndTime(d, 30, form), (d) => changeDate(d, '2026-01-02', form)],
    { duration: 60, endDraft: 30 },
  ],
  [
    'an event of several hours that was a reminder in between ends on the next day again',
    [
      (d) => changeDuration(d, 120, form),
      (d) => changeCrossDay(d, false, form),
      (d) => changeItemType(d, 'reminder'),
      (d) => changeItemType(d, 'event'),
    ],
    { duration: 120, crossDay: true, endDraft: null },
  ],
  ['a proposal needs no switch', [(d) => changeEndTime(d, 30, proposal)], { duration: 150, crossDay: false }],
])('%s', (_, steps, expected) => {
  expect(steps.reduce((draft, step) => step(draft), evening())).toMatchObject(expected);
});

it('keeps showing an end that can not be used, and tells why', () => {
  const draft = changeEndTime(evening(), 30, form);
  expect(draft.rangeProblem).toBe('结束时间须晚于开始时间。如需跨天，请开启“跨天”。');
  expect(shownEndMinute(draft)).toBe(30);
  expect(draft.duration).toBe(60);
});

it('shows an end on the clock for a start that does not exist', () => {
  const skipped = evening({ eventDate: '2026-03-08', startMinute: 150, timeZone: 'America/New_York' });
  expect(draftEnd(skipped)).toEqual({ date: '2026-03-08', minute: 210 });
});

it('gives every time of a series the new length, and one time a day when it becomes all-day', () => {
  const times = [540, 900].map((startMinute) => ({ id: `t${startMinute}`, startMinute, duration: 60 }));
  const pattern = { id: 'p', recurrence: { frequency: 'daily' as const, interval: 1 }, times };
  const series = evening({
    repeat: { frequency: 'daily', patterns: [pattern], allowOverlaps: true },
    duration: 1500,
  });
  const durations = (draft: EventDraft) => draft.repeat.patterns?.[0]?.times.map(({ duration }) => duration);
  expect(durations(changeEnd(series, series.eventDate, form, 1350))).toEqual([30, 30]);
  expect(durations(changeEnd(series, series.eventDate, { ...form, single: true }, 1350))).toEqual([60, 60]);
  expect(durations(changeItemType(series, 'reminder'))).toEqual([1, 1]);
  expect(makeSeriesAllDay(series, form).repeat).toEqual({
    frequency: 'daily',
    patterns: [{ ...pattern, times: [{ id: 'all-day', startMinute: 0, duration: 2880 }] }],
  });
});
