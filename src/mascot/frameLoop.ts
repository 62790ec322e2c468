import { makeMutable } from 'react-native-reanimated';
import { scheduleOnUI } from 'react-native-worklets';

/** In seconds. After a stall the motion goes on slowly rather than skip ahead. */
const FIRST_STEP = 0.016;
const LONGEST_STEP = 0.05;

/** Moves something on by so many seconds, and tells whether it still moves. */
type Step = (seconds: number) => boolean;

export interface FrameLoop {
  /** Takes the step at every frame until nothing moves any more; takes the place of the steps so far. */
  start(step: Step): void;
  stop(): void;
}

/** Steps a motion on the UI thread. In the background there are no frames, neither on phones nor in browsers. */
export const createFrameLoop = (): FrameLoop => {
  const turn = makeMutable(0);
  return {
    start: (step) =>
      scheduleOnUI(() => {
        'worklet';
        const own = turn.get() + 1;
        turn.set(own);
        let last: number | undefined;
        const next = (now: number): void => {
          if (turn.get() !== own) return;
          const seconds = last === undefined ? FIRST_STEP : Math.min(LONGEST_STEP, (now - last) / 1000);
          last = now;
          if (step(seconds)) requestAnimationFrame(next);
        };
        requestAnimationFrame(next);
      }),
    stop: () =>
      scheduleOnUI(() => {
        'worklet';
        turn.set(turn.get() + 1);
      }),
  };
};
