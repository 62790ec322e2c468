import { type SharedValue, useAnimatedProps, useAnimatedStyle } from 'react-native-reanimated';
import { type AgentFrame, READING } from '../mipoMotion';
import { AnimatedLine, Canvas, Line, Path, roundLine } from '../mipoParts';
import { readShare, sheetStyle } from './paperMoves';
import type { MaskingPropLook } from './propLook';
import { useShownFrame } from './useShownFrame';

const LINES = [
  { index: 0, x1: 8.3, x2: 15.3, y: 17.3 },
  { index: 1, x1: 8.3, x2: 15.8, y: 19.1 },
  { index: 2, x1: 8.3, x2: 13.6, y: 20.9 },
] as const;

interface ReadLineProps {
  frame: SharedValue<AgentFrame>;
  line: (typeof LINES)[number];
  ink: string;
}

/** A line of the text, over which the part that is read is drawn darker. */
const ReadLine = ({ frame, line: { index, x1, x2, y }, ink }: ReadLineProps) => {
  const read = useAnimatedProps(() => {
    const share = readShare(frame.get(), index);
    return { x2: x1 + (x2 - x1) * share, opacity: share < 0.01 ? 0 : 1 };
  });
  const line = { x1, y1: y, y2: y, stroke: ink, strokeWidth: 0.7, strokeLinecap: 'round' } as const;
  return (
    <>
      <Line {...line} x2={x2} opacity={0.35} />
      <AnimatedLine {...line} animatedProps={read} />
    </>
  );
};

/** Reading: a sheet in front of the card, whose lines fill up. */
export const Paper = ({ frame, unit, ink, background }: MaskingPropLook) => {
  const shown = useShownFrame(frame, READING);
  const sheet = useAnimatedStyle(() => {
    const { pres, swap } = shown.get();
    return sheetStyle(pres[READING], swap, unit);
  });
  return (
    <Canvas unit={unit} origin={[12, 19]} style={sheet}>
      <Path
        d="M7 13.2h8.4l2.3 2.3v7a.8.8 0 0 1-.8.8H7a.8.8 0 0 1-.8-.8V14a.8.8 0 0 1 .8-.8Z"
        fill={background}
        stroke={ink}
        strokeWidth={1.1}
        {...roundLine}
      />
      <Path d="M15.4 13.2v1.7a.6.6 0 0 0 .6.6h1.7" stroke={ink} strokeWidth={0.8} {...roundLine} />
      {LINES.map((line) => (
        <ReadLine key={line.index} frame={shown} line={line} ink={ink} />
      ))}
    </Canvas>
  );
};
