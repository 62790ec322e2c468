/*
 * Samples workingFrame at chosen moments of each activity, first in motion and then with motion
 * reduced. It is a plain function of the time, so no state is built up and each row stands alone.
 * Only the fields a row names are compared.
 */
import { expect, it } from 'vitest';
import { DATES, DRAFTING, READING, SEARCHING, THINKING } from './activities';
import type { AgentFrame } from './agentFrame';
import { workingFrame } from './workingFrame';

/**
 * Loosens plain numbers only. Arrays pass through as they are, so an inexact entry of `read` needs
 * its own closeTo in the row.
 */
const near = (values: Partial<AgentFrame>) =>
  Object.fromEntries(
    Object.entries(values).map(([name, value]) => [
      name,
      typeof value === 'number' ? expect.closeTo(value, 6) : value,
    ]),
  );

// Times past a cycle wrap: reading at 4 seconds is 0.1 into its second page of 3.9, so `gx` is
// -0.7 + 1.4 * 0.1 = -0.56.
it.each([
  ['reads the first line', READING, 0.5, { read: [0.5, 0, 0], gx: 0, gy: 0.3, rot: -1.5, swap: 0 }],
  ['reads the last line', READING, 2.7, { read: [1, 1, expect.closeTo(0.5, 6)], gx: 0, gy: 0.5, swap: 0 }],
  ['changes the page', READING, 3.5, { read: [1, 1, 1], gx: 0, swap: 1 / 3, blink: 0 }],
  ['blinks over the page', READING, 3.58, { blink: 1 }],
  ['begins the next page', READING, 4, { read: [expect.closeTo(0.1, 6), 0, 0], gx: -0.56, swap: 0 }],
  ['looks up while it thinks', THINKING, 0.8, { gx: 0.8, gy: -0.8, rot: 1.5, dotsT: 0.8 }],
  ['floats highest in the middle of a bob', THINKING, 0.9, { by: -1.4 }],
  ['follows the sliding strip', SEARCHING, 0.225, { scroll: 0.5, gx: 0, gy: 0.75, found: 0 }],
  ['finds nothing on the first day', SEARCHING, 0.7, { scroll: 1, gx: 0, found: 0 }],
  [
    'finds every third day',
    SEARCHING,
    2.1,
    { scroll: 3, found: 0.05 / 0.12, gx: 0, blink: Math.sin(0.625 * Math.PI) },
  ],
  ['slides on from a whole day', SEARCHING, 3.2, { scroll: 4, gx: 0.45, found: 0 }],
  ['turns a calendar page', DATES, 0.675, { flip: 0.5, pick: 0, blink: 0 }],
  ['rings the date', DATES, 1.45, { flip: 1, pick: 0.5 }],
  ['lets the ring go', DATES, 2.5, { flip: 1, pick: 0.5 }],
  ['writes', DRAFTING, 0.65, { write: 0.5, fade: 1, gx: 0.05, gy: 0.55 }],
  ['lets the line fade', DRAFTING, 1.65, { write: 1, fade: 0.5, gx: 0.8 }],
] as const)('%s', (_, activity, t, expected) => {
  expect(workingFrame(activity, t, false)).toMatchObject(near(expected));
});

it.each([
  [READING, { read: [1, 0.5, 0], swap: 0, gx: 0, gy: 0.35, by: 0, rot: 0 }],
  [THINKING, { dotsT: -1, gx: 0.6, gy: -0.8, by: 0, rot: 0 }],
  [SEARCHING, { scroll: 0, found: 0, gx: 0, gy: 0.75, by: -0.9 }],
  [DATES, { flip: 0, pick: 1, by: 0 }],
  [DRAFTING, { write: 0.6, fade: 1, gx: 0.2, gy: 0.55, by: 0 }],
] as const)('activity %i stands still where motion is reduced', (activity, expected) => {
  // The time must not matter here. In motion, 3.42 would fall within a blink of both thinking and
  // drafting.
  for (const t of [0, 3.42, 100]) {
    expect(workingFrame(activity, t, true)).toMatchObject({ ...expected, blink: 0, rightEye: 1, wink: 0 });
  }
});
