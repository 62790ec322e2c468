import { describe, expect, it } from 'vitest';
import { type CoreTextKey, calendarText } from '../texts/calendarText';
import type { RepeatRule, SchedulePattern } from '../types';
import { validateSchedulePatterns } from './patternValidation';
import { validateRepeat } from './repeatRules';

const START = '2026-03-10';
const slot = { id: 't', startMinute: 540, duration: 60 };
const pattern: SchedulePattern = { id: 'p', recurrence: { frequency: 'daily' }, times: [slot] };
const rule = (...patterns: SchedulePattern[]): RepeatRule => ({ frequency: 'daily', patterns });
const times = (...slots: Partial<typeof slot>[]): RepeatRule =>
  rule({ ...pattern, times: slots.map((values) => ({ ...slot, ...values })) });
const withEnd = { frequency: 'daily', until: '2026-05-01' } as const;
const monthly = (...dates: number[]): SchedulePattern['recurrence'] => ({
  frequency: 'monthly',
  on: { kind: 'dates', dates },
});

describe('validateSchedulePatterns', () => {
  it.each<[CoreTextKey, RepeatRule]>([
    ['core.schedules.error.count', rule()],
    [
      'core.schedules.error.count',
      rule(...Array.from({ length: 17 }, (_, id) => ({ ...pattern, id: `p${id}` }))),
    ],
    ['core.schedules.error.scheduleIds', rule({ ...pattern, id: 'a b' })],
    ['core.schedules.error.scheduleIds', rule(pattern, { ...pattern, times: [] })],
    ['core.schedules.error.scheduleRepeat', rule({ ...pattern, recurrence: { frequency: 'none' } })],
    ['core.schedules.error.scheduleRepeat', rule({ ...pattern, recurrence: withEnd })],
    [
      'core.repeat.error.intervalRange',
      rule({ ...pattern, recurrence: { frequency: 'daily', interval: 0 } }),
    ],
    ['core.schedules.error.timeCount', times()],
    ['core.schedules.error.timeIds', times({}, { startMinute: 0 })],
    ['core.schedules.error.time', times({ startMinute: 1440 })],
    ['core.schedules.error.sharedEnding', { ...rule(pattern), interval: 2 }],
    ['core.schedules.error.sharedEnding', { ...rule(pattern), frequency: 'weekly' }],
    ['core.schedules.error.duplicate', { ...times({}, { id: 'u' }), allowOverlaps: true }],
    ['core.schedules.error.overlap', times({}, { id: 'u', duration: 30 })],
    [
      'core.schedules.error.complex',
      {
        frequency: 'monthly',
        patterns: [
          { ...pattern, recurrence: monthly(1, 11, 21) },
          { ...pattern, id: 'q', recurrence: monthly(5) },
        ],
        allowOverlaps: true,
      },
    ],
  ])('gives %s for %j', (key, checked) => {
    expect(validateRepeat(checked, START)).toBe(calendarText(key));
  });

  it('accepts overlaps that the user wants', () => {
    expect(
      validateRepeat({ ...times({}, { id: 'u', duration: 30 }), allowOverlaps: true }, START),
    ).toBeNull();
  });

  it('can leave conflicts out, for a linked reminder seen from its own date', () => {
    const yearly: RepeatRule = {
      frequency: 'yearly',
      patterns: [
        { ...pattern, recurrence: { frequency: 'yearly' } },
        { ...pattern, id: 'q', recurrence: monthly(9) },
      ],
    };
    expect(validateSchedulePatterns(yearly, '2026-03-10')).toBeNull();
    expect(validateSchedulePatterns(yearly, '2026-03-09')).toBe(
      calendarText('core.schedules.error.duplicate'),
    );
    expect(validateSchedulePatterns(yearly, '2026-03-09', false)).toBeNull();
  });
});
