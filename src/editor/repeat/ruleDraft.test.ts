import { expect, it } from 'vitest';
import { nextRepeatInstances, type RepeatRule } from '@/core';
import { event, frozen } from '@/core/testItems';
import {
  baseSlot,
  changesWithin,
  isRuleChanged,
  newPattern,
  reviewRule,
  withEnding,
  withOverlaps,
  withoutPattern,
  withPattern,
} from './ruleDraft';

const start = '2026-03-09';
const hour = { startMinute: 540, duration: 60 };

it.each([
  [
    { allDay: true, itemType: 'event', startMinute: 540, duration: 1500 },
    { startMinute: 0, duration: 2880 },
  ],
  [
    { allDay: false, itemType: 'reminder', ...hour },
    { startMinute: 540, duration: 1 },
  ],
  [{ allDay: false, itemType: 'event', ...hour }, hour],
] as const)('takes the first time of a rule from %j', (item, slot) => {
  expect(baseSlot(item)).toEqual(slot);
});

it('judges overlaps anew and keeps what a split left when a schedule changes', () => {
  const weekly = newPattern('weekly', start, hour);
  const windowEnd = { date: '2026-05-04', keys: [] };
  const rule = frozen<RepeatRule>({
    frequency: 'weekly',
    patterns: [weekly],
    windowEnd,
    count: 5,
    allowOverlaps: true,
  });
  const daily = { ...weekly, recurrence: { frequency: 'daily' as const, interval: 1 } };
  const changed = withPattern(rule, daily);
  expect(changed).toMatchObject({ frequency: 'daily', patterns: [daily], windowEnd, count: 5 });
  expect(changed).not.toHaveProperty('allowOverlaps');

  const monthly = newPattern('monthly', start, hour);
  const both = withPattern(changed, monthly);
  expect(withoutPattern(both, daily.id)).toMatchObject({ frequency: 'monthly', patterns: [monthly] });
  expect(withoutPattern(changed, daily.id)).toEqual({ frequency: 'none' });
});

it('previews a rule only while it is sound, and always tells its conflicts', () => {
  const rule = withPattern({ frequency: 'none' }, newPattern('weekly', start, hour));
  expect(reviewRule(rule, start, hour).preview.map(({ date }) => date)).toEqual([
    '2026-03-09',
    '2026-03-16',
    '2026-03-23',
    '2026-03-30',
  ]);
  const longer = newPattern('weekly', start, { startMinute: 560, duration: 60 });
  const overlapping = withPattern(rule, longer);
  expect(reviewRule(overlapping, start, hour)).toMatchObject({
    problem: expect.any(String),
    preview: [],
    conflicts: [{ kind: 'overlap' }],
  });
  expect(reviewRule(withOverlaps(overlapping, true), start, hour).problem).toBeNull();
  expect(reviewRule(withEnding(rule, { count: Number('') }), start, hour).problem).toContain('10000');
});

it('previews occurrences where they were moved alone, and without the deleted ones', () => {
  const rule = withEnding(withPattern({ frequency: 'none' }, newPattern('weekly', start, hour)), {
    count: 7,
  });
  const [first, second, , , , sixth] = nextRepeatInstances(start, rule, hour, start, 6).map(({ key }) => key);
  const exceptions = {
    [`${first}`]: { patch: { date: '2026-03-12' } },
    [`${second}`]: { cancelled: true },
    [`${sixth}`]: { patch: { date: '2026-03-10' } },
  };
  const item = event({ ...hour, date: start, repeat: rule, exceptions });
  const { preview, total } = reviewRule(rule, start, hour, () => ({ item }));
  expect(preview.map(({ date }) => date)).toEqual(['2026-03-10', '2026-03-12', '2026-03-23', '2026-03-30']);
  expect(total).toBe(6);
});

it('finds an ending before the first occurrence, which no check of the rule refuses', () => {
  const weekly = newPattern('weekly', start, hour);
  const rule = withPattern({ frequency: 'none' }, weekly);
  const ended = withEnding(rule, { until: '2026-03-12' });
  expect(reviewRule(ended, '2026-03-10', hour)).toMatchObject({ problem: null, preview: [] });
});

it('takes a rule as changed by its content or start, not by how it is written', () => {
  const simple: RepeatRule = { frequency: 'weekly', weekdays: [1], interval: 1 };
  const time = { id: 'time-0', ...hour };
  const opened: RepeatRule = {
    dstPolicy: { ambiguous: 'earlier', missing: 'skip' },
    patterns: [{ id: 'legacy-0', times: [time], recurrence: { ...simple } }],
    frequency: 'weekly',
  };
  expect(isRuleChanged(simple, start, hour, opened, start)).toBe(false);
  expect(isRuleChanged(simple, start, hour, opened, '2026-03-10')).toBe(true);
  expect(isRuleChanged(simple, start, hour, withEnding(opened, { count: 3 }), start)).toBe(true);
});

it('counts the changed occurrences of a schedule and of one of its times', () => {
  const keys = ['a/1/2026-03-09', 'a/12/2026-03-09', 'ab/1/2026-03-09'];
  expect([changesWithin(keys, 'a'), changesWithin(keys, 'a', '1')]).toEqual([2, 1]);
});
