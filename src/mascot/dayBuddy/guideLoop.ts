import { makeMutable, type SharedValue } from 'react-native-reanimated';
import { createFrameLoop } from '../frameLoop';
import { type AgentFrame, type GuideClock, type GuideInput, guideTick } from '../mipoMotion';

export type GuideGoal = Omit<GuideInput, 'follow' | 'reduced'>;

/** The motion of one guide figure, on the UI thread. Its clock stands still while nothing moves. */
export const createGuideLoop = (first: AgentFrame, firstGoal: GuideGoal, follow?: SharedValue<number>) => {
  const clock = makeMutable<GuideClock>({ t: 0, doneAt: -1 });
  const frame = makeMutable(first);
  const goal = makeMutable(firstGoal);
  const loop = createFrameLoop();
  return {
    frame,
    /** Turns a figure that moves; one at rest stays as it is. */
    aim: (next: GuideGoal): void => goal.set(next),
    start: () =>
      loop.start((seconds) => {
        'worklet';
        const input = { ...goal.get(), follow: follow?.get() ?? 0, reduced: false };
        const step = guideTick(clock.get(), seconds, input);
        clock.set(step.clock);
        frame.set(step.frame);
        return !step.stop;
      }),
    stop: loop.stop,
    stand(still: AgentFrame): void {
      frame.set(still);
    },
  };
};
