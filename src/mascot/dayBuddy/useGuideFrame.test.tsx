/*
 * Checks the guide's frames in both of its ways: moved by the loop when it has a direction, and
 * set at once when it has none.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { expect, it } from 'vitest';
import { settledFrame } from '../mipoMotion';
import { type GuideProps, useGuideFrame } from './useGuideFrame';

const up = { x: 0, y: -1 };

const showGuide = (initialProps: GuideProps) => {
  const { result, rerender } = renderHook((props: GuideProps) => useGuideFrame(props), { initialProps });
  return { frame: () => result.current.get(), rerender };
};

it('a guide pops in, looks where it should, and hops when that is done later', async () => {
  const guide = showGuide({ toward: up });
  expect(guide.frame()).toMatchObject({ sx: 0.001, gy: 0 });
  await waitFor(() => expect(guide.frame()).toMatchObject({ sx: 1, gy: -1.1, rot: -6, rightEye: 1 }));
  // Long after it stopped.
  await new Promise((resolve) => setTimeout(resolve, 200));
  // The loop has ended by now; the changed `done` makes the effect start it again.
  guide.rerender({ toward: up, pose: 'wink' });
  // The pose is calculated back to zero, so a tiny remainder is allowed.
  const still = expect.closeTo(0, 6);
  await waitFor(() => expect(guide.frame()).toMatchObject({ gy: still, rot: still, by: 0, sy: 1, wink: 1 }));
});

it('without a direction it stands still, and winks at once', async () => {
  const guide = showGuide({});
  expect(guide.frame()).toEqual({ ...settledFrame, rightEye: 1, wink: 0 });
  guide.rerender({ pose: 'wink' });
  // A guide that is done and stands still has its right eye at 0 and its wink at 1, just as
  // `settledFrame` does.
  await waitFor(() => expect(guide.frame()).toEqual(settledFrame));
});
