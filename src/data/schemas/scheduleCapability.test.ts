import { expect, it } from 'vitest';
import { requiresScheduleV2, scheduleCapability } from '.';
import { item } from './testRecords';

it.each([
  ['2', 2],
  ['9999', 9999],
  [['3', '2'], 3],
  ['02', 1],
  ['0', 1],
  ['10000', 1],
  [' 2', 1],
  [[], 1],
  [undefined, 1],
])('reads the header %j as %i', (header, expected) => {
  expect(scheduleCapability(header)).toBe(expected);
});

it.each([
  [{ ...item, duration: 1440 }, false],
  [{ ...item, duration: 1441 }, true],
  [{ durationMinutes: 1441 }, true],
  [{ ...item, alarm: false }, false],
  [{ ...item, alarm: true }, true],
  [{ ...item, titleFromEvent: false }, true],
  [{ plan: { operations: [{ target: { scope: 'following' } }] } }, true],
  ['following', false],
  [null, false],
])('%# tells what only the second generation can read', (value, expected) => {
  expect(requiresScheduleV2(value)).toBe(expected);
});
