/*
 * Checks the guide on two levels. The table hands guideFrame a single moment and compares the
 * pose, while the later tests run guideTick, feeding each returned clock into the next call as an
 * animation loop would, to find when it reports that it may stop.
 */
import { expect, it } from 'vitest';
import { settledFrame } from './agentFrame';
import { type GuideClock, type GuideInput, type GuideLook, guideFrame, guideTick } from './guideMotion';

const up = { x: 0, y: -1 };
const none = { x: 0, y: 0 };
const look: GuideLook = { appear: 1, look: 1, toward: up, follow: 0, demo: none, done: -1 };

// Each row changes only some fields of `look`. Half popped in, for example, backOut(0.5) is
// 1.1125, so the scale is 0.2 * 1.1125 + 0.8 * 0.5 = 0.6225.
it.each([
  ['pops in from nearly nothing', { appear: 0 }, { sx: 0.001, sy: 0.001 }],
  ['grows without overshoot', { appear: 0.5 }, { sx: 0.6225, sy: 0.6225 }],
  ['looks ahead at first', { look: 0 }, { gy: 0, rot: 0, by: 0 }],
  ['looks up', {}, { gx: 0, gy: -1.1, rot: -6, by: -0.6, rightEye: 1, wink: 0, smile: 1 }],
  ['looks right', { toward: { x: 1, y: 0 } }, { gx: 1.1, gy: 0, rot: 5, by: 0 }],
  ['follows a movement', { follow: 1, demo: { x: 1, y: 1 } }, { gx: 1.1, gy: 1.1, rot: 12, by: 0.4 }],
  ['looks back at the start of the hop', { done: 0.05 }, { gy: -0.55, rot: -3, by: 0 }],
  ['is highest with both eyes open', { done: 0.19 }, { gy: 0, by: -4, rightEye: 1, wink: 0 }],
  ['lands with a wink', { done: 0.375 }, { by: 0, sx: 1.03, sy: 0.94, rightEye: 0, wink: 1 }],
])('the guide %s', (_, changes, expected) => {
  const frame = guideFrame({ ...look, ...changes }, false);
  expect(frame).toMatchObject(
    Object.fromEntries(Object.entries(expected).map(([name, value]) => [name, expect.closeTo(value, 6)])),
  );
});

it('where motion is reduced, the guide looks and winks at once', () => {
  const input: GuideInput = { toward: up, demo: none, follow: 1, busyFor: 5, done: true, reduced: true };
  const clock = { t: 0, doneAt: -1 };
  // The settled frame already winks, so only gaze, lean and height differ from it.
  const winking = { ...settledFrame, gy: -1.1, rot: -6, by: -0.6 };
  expect(guideTick(clock, 0.1, input)).toEqual({ clock, frame: winking, stop: true });
});

/** A step that adds up without rounding. */
const STEP = 1 / 128;

/** The time at which the guide may stop, when the thing is done from `doneFrom` on. */
function stopTime(busyFor: number, doneFrom = Number.POSITIVE_INFINITY, start?: GuideClock): number {
  let clock = start ?? { t: 0, doneAt: -1 };
  for (;;) {
    // Read before the tick, so the tick records a `doneAt` one step later than `doneFrom`; hence
    // the extra STEP in the expected times.
    const done = clock.t >= doneFrom;
    const step = guideTick(clock, STEP, { toward: up, demo: none, follow: 0, busyFor, done, reduced: false });
    clock = step.clock;
    if (step.stop) return clock.t;
  }
}

/** The first step after a time. */
const after = (seconds: number): number => (Math.floor(seconds / STEP) + 1) * STEP;

it('the guide may stop once nothing moves any more', () => {
  expect(stopTime(0)).toBe(after(0.8));
  // Here `busyFor` decides, as 2 + 0.3 exceeds the minimum of 0.8.
  expect(stopTime(2)).toBe(after(2.3));
  expect(stopTime(0, 0.625)).toBe(after(0.625 + STEP + 0.47));
  // Done long after it stopped: the clock goes on from there.
  expect(stopTime(0, 0, { t: 3, doneAt: -1 })).toBe(after(3 + STEP + 0.47));
});
