import { makeMutable, type SharedValue } from 'react-native-reanimated';
import { scheduleOnRN, scheduleOnUI } from 'react-native-worklets';
import { createFrameLoop } from '../frameLoop';
import {
  type ActivityIndex,
  type AgentFrame,
  type AgentState,
  awakeFrame,
  inheritWork,
  initialAgentState,
  isResting,
  settledFrame,
  startReady,
  stepAgent,
  stopWorking,
  WORKING,
  workOn,
} from '../mipoMotion';

/** Passes the work of one figure on to the next, which goes on where the last one stopped. */
export type Handoff = SharedValue<AgentState | null>;

export interface AgentStart {
  /** What the figure works on from its first frame. */
  activity?: ActivityIndex;
  /** Whether it is about to hop. */
  hops: boolean;
  reduced: boolean;
  handoff?: Handoff;
}

export interface HopMoments {
  atTop: () => void;
  atEnd: () => void;
}

/** The motion of one figure. It runs on the UI thread, and only while something moves. */
export const createAgentMotion = ({ activity, hops, reduced, handoff }: AgentStart) => {
  const inherited = activity === undefined && hops ? inheritWork(handoff?.get()) : undefined;
  const isHeir = inherited !== undefined;
  const first = activity === undefined ? inherited : workOn(initialAgentState(), activity);
  const engine = makeMutable(first ?? initialAgentState());
  const frame = makeMutable<AgentFrame>(
    first ? stepAgent(first, 0, reduced).frame : hops ? awakeFrame : settledFrame,
  );
  const loop = createFrameLoop();

  const move = (calm: boolean, hop?: HopMoments): void => {
    const { atTop, atEnd } = hop ?? {};
    loop.start((seconds) => {
      'worklet';
      const step = stepAgent(engine.get(), seconds, calm);
      engine.set(step.state);
      frame.set(step.frame);
      if (handoff && step.state.mode === WORKING) handoff.set(step.state);
      if (step.peak && atTop) scheduleOnRN(atTop);
      if (step.settled && atEnd) scheduleOnRN(atEnd);
      return !isResting(step.state, calm);
    });
  };

  return {
    frame,
    /** Whether it went on with the work of another figure. */
    isHeir,
    work(next: ActivityIndex, calm: boolean): void {
      scheduleOnUI(() => {
        'worklet';
        engine.set(workOn(engine.get(), next));
      });
      move(calm);
    },
    /** Hops, from the middle of any work. */
    hop(calm: boolean, moments: HopMoments): void {
      scheduleOnUI(() => {
        'worklet';
        engine.set(startReady(engine.get()));
        // No later figure goes on with the same work.
        if (isHeir) handoff?.set(null);
      });
      move(calm, moments);
    },
    rest(): void {
      loop.stop();
      scheduleOnUI(() => {
        'worklet';
        engine.set(stopWorking(engine.get()));
        frame.set(settledFrame);
      });
    },
  };
};
