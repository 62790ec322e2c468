import { type AgentFrame, type Direction, guideFrame, settledFrame } from '../mipoMotion';

export interface GuideAim {
  /** Where the figure looks; without it, it stands still. */
  toward?: Direction;
  /** The movement that is demonstrated. */
  demo: Direction;
  /** Whether what it points at is done. */
  done: boolean;
}

/** A guide that does not move: it looks where it should, and winks once that is done. */
export const stillGuideFrame = ({ toward, demo, done }: GuideAim): AgentFrame =>
  toward
    ? guideFrame({ appear: 1, look: 1, toward, follow: 0, demo, done: done ? 1 : -1 }, true)
    : { ...settledFrame, rightEye: done ? 0 : 1, wink: done ? 1 : 0 };

/** What a new guide begins with: one that moves pops in from nothing. */
export const firstGuideFrame = (aim: GuideAim, animated: boolean): AgentFrame => {
  const { toward, demo, done } = aim;
  return toward && animated
    ? guideFrame({ appear: 0, look: 0, toward, follow: 0, demo, done: done ? 1 : -1 }, false)
    : stillGuideFrame(aim);
};
