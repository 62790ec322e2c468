/*
 * Drives figure states through time and checks both the state carried on and the frame drawn. Work
 * begins with workOn and the hop with startReady; from there the state each step returns is the
 * input of the next. Most tests run at 60 frames a second, so expected times are turned into step
 * indexes, while some take one long step straight to a moment.
 */
import { expect, it } from 'vitest';
import { DATES, DRAFTING, READING, SEARCHING, THINKING, toMipoActivity } from './activities';
import { type AgentFrame, rest, settledFrame } from './agentFrame';
import {
  type AgentState,
  inheritWork,
  initialAgentState,
  READY,
  STILL,
  startReady,
  stopWorking,
  WORKING,
  workOn,
} from './agentState';
import { type AgentStep, isResting, stepAgent } from './stepAgent';

const FRAME = 1 / 60;

/** Every step of so many seconds at 60 frames a second. */
function run(state: AgentState, seconds: number, reduced = false): AgentStep[] {
  const steps: AgentStep[] = [];
  let last = state;
  for (let frame = 0; frame < Math.round(seconds / FRAME); frame++) {
    const step = stepAgent(last, FRAME, reduced);
    steps.push(step);
    last = step.state;
  }
  return steps;
}

const after = (state: AgentState, seconds: number, reduced = false): AgentState =>
  run(state, seconds, reduced).at(-1)?.state ?? state;

const working = (activity: Parameters<typeof workOn>[1]) => workOn(initialAgentState(), activity);

it('an activity is found by its name, and anything else looks like thinking', () => {
  expect([undefined, 'dates', 'juggling'].map(toMipoActivity)).toEqual([THINKING, DATES, THINKING]);
});

it('an activity shows for a while before the last one asked for takes its place', () => {
  // Only one activity can wait: asking for drafting replaces the queued dates, which are then
  // never shown.
  const asked = workOn(workOn(after(working(READING), 0.5), DATES), DRAFTING);
  // 0.5 + 0.65 is 1.15 seconds of reading, still within the dwell; the 1.25 seconds of the next
  // line are past it.
  expect(after(asked, 0.65).activity).toBe(READING);
  expect(after(asked, 0.75)).toMatchObject({ activity: DRAFTING, queued: -1 });
  // Asked back to what it does, it stays with it.
  expect(after(workOn(asked, READING), 3).activity).toBe(READING);
  expect(workOn(after(working(READING), 1.3), DATES)).toMatchObject({ activity: DATES, queued: -1 });
});

it('a prop comes only once the one before it is gone', () => {
  const steps = run(workOn(after(working(READING), 2), SEARCHING), 0.5);
  const shown = steps.map(({ frame }) => frame.pres);
  expect(shown.every((pres) => pres[READING] <= 0.02 || pres[SEARCHING] === 0)).toBe(true);
  expect(shown[Math.ceil(0.14 / FRAME)]?.[READING]).toBe(0);
  // Reading loses about 0.119 a step and is gone after nine; searching then needs fourteen steps
  // of about 0.076. That makes 23 steps, so index 22 is the first at full presence and index 23
  // leaves one to spare.
  expect(shown[Math.ceil(0.38 / FRAME)]?.[SEARCHING]).toBe(1);
});

it('the working body glides the same way at any frame rate', () => {
  const pose = (rate: number) => {
    let state = working(DRAFTING);
    for (let frame = 0; frame < rate / 10; frame++) state = stepAgent(state, 1 / rate, false).state;
    return state.pose;
  };
  // A tenth of a second is one time constant of the glide, which leaves 1/e of the way to go. `gy`
  // is compared because drafting holds it at 0.55; a moving target would make the result depend on
  // the frame rate.
  expect(pose(60).gy).toBeCloseTo(0.55 * (1 - Math.exp(-1)), 6);
  expect(pose(120).gy).toBeCloseTo(pose(30).gy, 6);
});

it('a step of no time changes nothing, so that another figure can go on from a state', () => {
  const state = after(working(THINKING), 2);
  const { state: same, frame } = stepAgent(state, 0, false);
  expect(same).toEqual(state);
  expect(frame).toMatchObject({ ...state.pose, pres: state.pres, dotsT: state.clock - state.since });
  expect(inheritWork(state)).toBe(state);
  expect(inheritWork(startReady(state))).toBeUndefined();
});

it('the hop brings the gaze back, crouches, jumps, winks at the top and ends at rest', () => {
  const hop = startReady(after(working(THINKING), 2));
  // One long step is enough, since the pose of a hop follows from the time since it began and the
  // pose it left, not from the steps between.
  const at = (seconds: number): AgentFrame => stepAgent(hop, seconds, false).frame;
  const { gx, rot } = hop.pose;

  expect(at(0.07)).toMatchObject({ gx: expect.closeTo(gx / 2, 6), rot: expect.closeTo(rot / 2, 6), sy: 1 });
  // Just before the crouch ends at 0.14 + 0.09 = 0.23, when the body is lowest but has not left
  // the ground.
  expect(at(0.2299)).toMatchObject({ by: 0, sy: expect.closeTo(0.88, 3), sx: expect.closeTo(1.06, 3) });
  expect(at(0.37)).toMatchObject({
    by: expect.closeTo(-5.5),
    sy: expect.closeTo(1.05),
    sx: expect.closeTo(0.97),
  });
  expect(at(0.36)).toMatchObject({ rightEye: 1, wink: 0, smile: 0 });
  // 0.05 seconds past the top: the eye closes over 0.07, leaving 2/7 open, and the smile grows
  // over 0.1, so it is half there.
  expect(at(0.42)).toMatchObject({ rightEye: expect.closeTo(2 / 7), wink: 0, smile: expect.closeTo(0.5) });
  expect(at(0.59)).toMatchObject({ by: 0, sy: expect.closeTo(0.93), rightEye: 0, wink: 1, smile: 1 });

  const steps = run(hop, 1);
  // Step `i` ends at (i + 1) / 60 seconds, hence the 1 taken off: 0.37 seconds is first reached by
  // the 23rd step, index 22.
  const first = (seconds: number) => Math.ceil(seconds / FRAME) - 1;
  expect(steps.flatMap(({ peak }, index) => (peak ? [index] : []))).toEqual([first(0.37)]);
  expect(steps.flatMap(({ settled }, index) => (settled ? [index] : []))).toEqual([first(0.64)]);
  expect(steps[first(0.64)]).toMatchObject({ state: { mode: STILL, pose: rest }, frame: settledFrame });
  expect(steps[first(0.14)]?.frame.pres).toEqual(settledFrame.pres);
});

it('a hop can be begun again, or left for new work', () => {
  const high = after(startReady(initialAgentState()), 0.4);
  // The first hop is already past its top at 0.4 seconds, so a second peak shows that beginning
  // again clears `peaked`.
  expect(run(startReady(high), 1).filter(({ peak }) => peak)).toHaveLength(1);
  const busy = stepAgent(workOn(high, READING), FRAME, false);
  expect(busy.state.mode).toBe(WORKING);
  // Up is negative. One frame of gliding keeps about 0.85 of the height, so the body sinks from
  // where it was instead of jumping to the working pose.
  expect(busy.frame.by).toBeLessThan(0.8 * high.pose.by);
});

it('where motion is reduced, the hop is a short pause before the wink', () => {
  const steps = run(startReady(initialAgentState()), 0.2, true);
  const end = steps.findIndex(({ settled }) => settled);
  expect(end).toBe(Math.ceil(0.12 / FRAME) - 1);
  expect(steps.findIndex(({ peak }) => peak)).toBe(end);
  expect(steps[end - 1]?.frame).toEqual({ ...settledFrame, rightEye: 1, wink: 0, smile: 0 });
  expect(steps[end]?.frame).toEqual(settledFrame);
});

it('frames are needed only while something moves', () => {
  const busy = after(working(READING), 2);
  expect(isResting(initialAgentState(), false)).toBe(true);
  expect(isResting(busy, false)).toBe(false);
  expect(isResting(startReady(busy), true)).toBe(false);
  expect(isResting(stopWorking(busy), false)).toBe(true);

  const calm = after(working(READING), 1, true);
  // The prop is up by now, but the dwell has not passed, so the figure does not count as resting
  // yet.
  expect(isResting(calm, true)).toBe(false);
  const settled = after(calm, 0.3, true);
  expect(isResting(settled, true)).toBe(true);
  expect(stepAgent(settled, 5, true).frame).toEqual(stepAgent(settled, 0, true).frame);
  expect(settled.mode).not.toBe(READY);
});
