import { type AgentFrame, type Direction, guideFrame, settledFrame } from '../mipoMotion';

interface GuideAim {
  /** Where the figure looks; without it, it stands still. */
  toward?: Direction;
  /** The movement that is demonstrated. */
  demo: Direction;
  /** Whether what it points at is done. */
  done: boolean;
}

/**
 * What a guide begins with: one that moves pops in from nothing, another looks where it should at once, and winks once
 * that is done.
 */
export const firstGuideFrame = ({ toward, demo, done }: GuideAim, animated: boolean): AgentFrame =>
  toward
    ? guideFrame({ appear: 0, look: 0, toward, follow: 0, demo, done: done ? 1 : -1 }, !animated)
    : { ...settledFrame, rightEye: done ? 0 : 1, wink: done ? 1 : 0 };
