import { useLayoutEffect, useMemo, useRef, useState } from 'react';
import { Gesture } from 'react-native-gesture-handler';
import { cancelAnimation, useSharedValue, withSpring } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { feedback } from '@/platform/feedback';
import { flipX, motion, reduceMotionFor, useSystemReducedMotion } from '@/ui';
import { BEYOND, pinnedSwipeCommits } from './pinnedLayer';

// Only plain values and functions reach the UI thread.
const { snap, settle } = motion;

const START = 12;
const FARTHEST = 0.98;
const PRESS_BLOCK = 300;
const QUICK = 260;

/** How far a finger goes for a whole move. */
const travelOf = (direction: number, width: number): number => {
  'worklet';
  return direction > 0 ? 0.75 * width : width + BEYOND;
};

/**
 * The moves of a deck, one card at a time: forward (1) the front card goes to the back, backward (-1) the last one
 * comes to the front. A finger catches a move wherever it is. `ids` names the cards; other cards begin anew.
 */
export function useDeckMoves(ids: string, count: number, width: number) {
  const reduced = useSystemReducedMotion();
  const [front, setFront] = useState({ ids, index: 0 });
  if (front.ids !== ids) setFront({ ids, index: 0 });

  const active = useSharedValue(0);
  const direction = useSharedValue(1);
  const progress = useSharedValue(0);
  const dragging = useSharedValue(false);
  const settling = useSharedValue(false);
  const queued = useSharedValue(0);
  const caught = useSharedValue(false);
  const base = useSharedValue(0);
  const ignorePressUntil = useSharedValue(0);

  const current = useRef(ids);
  useLayoutEffect(() => {
    current.current = ids;
    active.set(0);
    direction.set(1);
    settling.set(false);
    queued.set(0);
    progress.set(0);
    return () => cancelAnimation(progress);
  }, [ids, active, direction, progress, queued, settling]);

  const moves = useMemo(() => {
    const reduceMotion = reduceMotionFor(reduced);

    // Before what the UI thread gets: that takes along the functions it calls.
    const arrived = (index: number, goesOn: boolean): void => {
      // The cards may have changed since.
      if (current.current !== ids) return;
      setFront({ ids, index });
      if (goesOn) spring(QUICK);
      else feedback.selection();
    };

    const finish = (): void => {
      'worklet';
      active.set((active.get() + direction.get() + count) % count);
      progress.set(0);
      settling.set(false);
      const goesOn = queued.get() > 0;
      if (goesOn) queued.set(queued.get() - 1);
      scheduleOnRN(arrived, active.get(), goesOn);
    };

    const spring = (duration: number): void => {
      settling.set(true);
      progress.set(
        withSpring(1, { ...snap, duration, reduceMotion }, (finished) => {
          'worklet';
          if (finished) finish();
        }),
      );
    };

    const isBusy = (): boolean => settling.get() || dragging.get();

    const pan = Gesture.Pan()
      .enabled(count > 1)
      .maxPointers(1)
      .activeOffsetX([-START, START])
      .failOffsetY([-START, START])
      .onStart(() => {
        'worklet';
        caught.set(progress.get() > 0);
        base.set(progress.get());
        cancelAnimation(progress);
        settling.set(false);
        queued.set(0);
        dragging.set(true);
      })
      .onUpdate(({ translationX }) => {
        'worklet';
        if (!dragging.get()) return;
        const distance = translationX * flipX;
        if (!caught.get()) direction.set(distance <= 0 ? 1 : -1);
        const share = (direction.get() * distance) / travelOf(direction.get(), width);
        progress.set(Math.min(FARTHEST, Math.max(0, base.get() - share)));
      })
      .onEnd(({ velocityX }, success) => {
        'worklet';
        if (!dragging.get() || !success) return;
        const travel = travelOf(direction.get(), width);
        const distance = -direction.get() * progress.get() * travel;
        const commits = pinnedSwipeCommits(distance, velocityX * flipX, width);
        const velocity = (-direction.get() * velocityX * flipX) / travel;
        settling.set(true);
        progress.set(
          withSpring(commits ? 1 : 0, { ...snap, velocity, reduceMotion }, (finished) => {
            'worklet';
            if (!finished) return;
            if (commits) finish();
            else settling.set(false);
          }),
        );
      })
      .onFinalize((_event, success) => {
        'worklet';
        if (dragging.get()) ignorePressUntil.set(Date.now() + PRESS_BLOCK);
        dragging.set(false);
        if (!success && !settling.get()) progress.set(withSpring(0, { ...settle, reduceMotion }));
      });

    return {
      pan,
      /** Whether a press now belongs to a drag or a move. */
      isPressBlocked: (): boolean => {
        const left = ignorePressUntil.get() - Date.now();
        // A clock that was set back meanwhile must not hold presses up.
        return isBusy() || (left > 0 && left <= PRESS_BLOCK);
      },
      /** Goes several cards in a direction, one after another. */
      advance: (toward: 1 | -1, steps: number): void => {
        if (isBusy() || count < 2) return;
        queued.set(steps - 1);
        direction.set(toward);
        spring(steps > 1 ? QUICK : snap.duration);
      },
    };
  }, [
    ids,
    count,
    width,
    reduced,
    active,
    direction,
    progress,
    dragging,
    settling,
    queued,
    caught,
    base,
    ignorePressUntil,
  ]);

  return { ...moves, index: front.ids === ids ? front.index : 0, active, direction, progress };
}

export type DeckMoves = ReturnType<typeof useDeckMoves>;
