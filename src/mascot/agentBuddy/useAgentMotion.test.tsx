/*
 * Drives the hook through rerenders as a page would, and reads the shared frame and the reported
 * tops rather than anything drawn. The motion runs in real time, so the tests wait for a state or
 * for a fixed while.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { makeMutable } from 'react-native-reanimated';
import { expect, it, vi } from 'vitest';
import { feedback } from '@/platform/feedback';
import { type AgentState, awakeFrame, READING, settledFrame } from '../mipoMotion';
import { type AgentMotionProps, useAgentMotion } from './useAgentMotion';

type Figure = Omit<AgentMotionProps, 'onTop'>;

/** A figure that tells for which replies it was at the top of a hop. */
function showFigure(initial: Figure) {
  const tops: string[] = [];
  const hook = renderHook((props: Figure) => useAgentMotion({ ...props, onTop: (id) => tops.push(id) }), {
    initialProps: initial,
  });
  const frame = () => hook.result.current.frame.get();
  const atRest = () => waitFor(() => expect(frame()).toEqual(settledFrame));
  return { ...hook, tops, frame, atRest };
}

/** Longer than a hop takes to its top. */
const aWhile = () => new Promise((resolve) => setTimeout(resolve, 600));

/**
 * Spied without a replacement, so the motion still runs. It counts for the whole file, hence the
 * `mockClear` before a count is read.
 */
const frames = vi.spyOn(globalThis, 'requestAnimationFrame');

it('hops once for each reply, and not for one that came while it worked', async () => {
  const peak = vi.spyOn(feedback, 'hopPeak');
  const figure = showFigure({});
  figure.rerender({ completedId: 'first' });
  await waitFor(() => expect(figure.tops).toEqual(['first']));
  figure.rerender({ completedId: 'first', thinking: true });
  // The hook marks "second" as seen while it is thinking, so the end of the work below starts no
  // hop; "third" is new at rest and does.
  figure.rerender({ completedId: 'second', thinking: true });
  figure.rerender({ completedId: 'second' });
  await aWhile();
  figure.rerender({ completedId: 'third' });
  await waitFor(() => expect(figure.tops).toEqual(['first', 'third']));
  await figure.atRest();
  expect(peak).toHaveBeenCalledTimes(2);
});

it('asks for no frames at rest', async () => {
  const figure = showFigure({ thinking: true });
  // At rest `dotsT` is −1, so a value above 0.1 shows that the loop has been running.
  await waitFor(() => expect(figure.frame().dotsT).toBeGreaterThan(0.1));
  figure.rerender({});
  await figure.atRest();
  frames.mockClear();
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(frames).not.toHaveBeenCalled();
});

it('goes on with the work of the figure before it, and leaves it to no other', async () => {
  const handoff = makeMutable<AgentState | null>(null);
  const worker = showFigure({ thinking: true, activity: 'reading_sources', handoff });
  await waitFor(() => expect(worker.frame().pres[READING]).toBe(1));
  const last = worker.frame();
  // The cleanup puts this figure's own state to rest but leaves its last working state in
  // `handoff`.
  worker.unmount();
  const reply = showFigure({ completedId: 'reply', handoff });
  // The heir's first frame is a step of zero seconds from the inherited state, so the props match
  // exactly and the turn to within 0.05 degrees.
  expect(reply.frame()).toMatchObject({ pres: last.pres, rot: expect.closeTo(last.rot, 1), rightEye: 1 });
  await reply.atRest();
  expect(reply.tops).toEqual(['reply']);
  // The heir's hop has set `handoff` to null, so this figure finds no work and begins awake, about
  // to hop.
  expect(showFigure({ completedId: 'later', handoff }).frame()).toEqual(awakeFrame);
});

it('is silent once it is gone', async () => {
  const figure = showFigure({ completedId: 'reply' });
  // Unmounting stops the loop and also clears the hop's `current` flag, so a top already on its
  // way is dropped.
  figure.unmount();
  await aWhile();
  expect(figure.tops).toEqual([]);
});
