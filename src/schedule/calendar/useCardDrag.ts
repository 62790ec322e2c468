import { useMemo } from 'react';
import { cancelAnimation, type SharedValue, useSharedValue, withSpring } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { feedback } from '@/platform/feedback';
import { motion, reduceMotionFor } from '@/ui';
import { PRESS_BLOCK } from '../pressBlock';
import { opensOnRelease, pulledProgress } from './calendarMotion';

// Only plain values and functions reach the UI thread.
const { tick, edge, settle } = feedback;
const { release } = motion;

/** Steps of a drag that run on the UI thread. */
export interface DragSteps {
  begin(): void;
  /** Takes the distance since the touch began. */
  update(distance: number): void;
  end(velocity: number): void;
}

interface CardDragInputs {
  progress: SharedValue<number>;
  /** A finger holds the card. Whoever clears it ends the drag: the finger then moves nothing more. */
  held: SharedValue<boolean>;
  ignorePressUntil: SharedValue<number>;
  travel: number;
  pinned: boolean;
  reduced: boolean;
  /** Told once the card has come to rest, closed (0) or open (1). */
  onSettled: (target: number) => void;
}

/** The drag that opens and closes the calendar card. */
export function useCardDrag(inputs: CardDragInputs): DragSteps {
  const { progress, held, ignorePressUntil, travel, pinned, reduced, onSettled } = inputs;
  const dragStart = useSharedValue(0);
  const openSide = useSharedValue(false);
  const atLimit = useSharedValue(false);

  const reduceMotion = reduceMotionFor(reduced);

  return useMemo(
    () => ({
      begin() {
        'worklet';
        if (pinned) return;
        held.set(true);
        cancelAnimation(progress);
        dragStart.set(progress.get());
        openSide.set(progress.get() > 0.5);
        atLimit.set(false);
      },
      update(distance: number) {
        'worklet';
        if (pinned || !held.get()) return;
        const raw = dragStart.get() + distance / travel;
        const pulled = pulledProgress(raw, travel);
        if (pulled.atLimit && !atLimit.get()) scheduleOnRN(edge);
        if (raw > 1) atLimit.set(pulled.atLimit);
        progress.set(pulled.progress);
        const side = pulled.progress > 0.5;
        if (side !== openSide.get()) scheduleOnRN(tick);
        openSide.set(side);
      },
      end(velocity: number) {
        'worklet';
        if (pinned || !held.get()) return;
        held.set(false);
        ignorePressUntil.set(Date.now() + PRESS_BLOCK);
        const opens = opensOnRelease(progress.get(), velocity, travel);
        if (opens !== dragStart.get() > 0.5) scheduleOnRN(settle);
        const target = opens ? 1 : 0;
        const spring = {
          ...release,
          velocity: velocity / travel,
          overshootClamping: true,
          reduceMotion,
        };
        progress.set(
          withSpring(target, spring, (finished) => {
            'worklet';
            if (finished) scheduleOnRN(onSettled, target);
          }),
        );
      },
    }),
    [pinned, travel, reduceMotion, progress, held, ignorePressUntil, onSettled, dragStart, openSide, atLimit],
  );
}
