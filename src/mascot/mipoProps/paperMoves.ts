import { type AgentFrame, clamp, easeIn, easeOut } from '../mipoMotion';

const DROP = 9;

/** How far the sheet has dropped while the page is changed. */
export const swapDrop = (swap: number): number => {
  'worklet';
  if (swap <= 0) return 0;
  return swap < 0.5 ? DROP * easeIn(swap / 0.5) : DROP * (1 - easeOut((swap - 0.5) / 0.5));
};

export const sheetStyle = (presence: number, swap: number, unit: number) => {
  'worklet';
  const p = clamp(presence, 0, 1);
  return {
    opacity: clamp(3 * p, 0, 1),
    transform: [
      { translateY: (1.5 + (1 - easeOut(p)) * DROP) * unit },
      { rotate: '-4deg' },
      { scale: 0.9 },
      { translateY: swapDrop(swap) * unit },
    ],
  };
};

/** How much of a line is marked as read: nothing on the new sheet that comes up. */
export const readShare = ({ read, swap }: AgentFrame, line: 0 | 1 | 2): number => {
  'worklet';
  return swap >= 0.5 ? 0 : read[line];
};
