import { type SharedValue, useAnimatedProps, useAnimatedStyle } from 'react-native-reanimated';
import { type AgentFrame, THINKING } from '../mipoMotion';
import { AnimatedCircle, Canvas, Circle, popStyle, Rect } from '../mipoParts';
import type { MaskingPropLook } from './propLook';
import { thoughtDot } from './thoughtDots';
import { useShownFrame } from './useShownFrame';

const PILL = { x: 22.3, y: -1.35, width: 7.9, height: 4.4, rx: 2.2, ry: 2.2 };
const DOT_GAP = 1.75;

interface BubbleDotProps {
  frame: SharedValue<AgentFrame>;
  index: number;
  ink: string;
}

const BubbleDot = ({ frame, index, ink }: BubbleDotProps) => {
  const rising = useAnimatedProps(() => thoughtDot(index, frame.get().dotsT));
  const center = PILL.x + PILL.width / 2;
  return <AnimatedCircle animatedProps={rising} cx={center + (index - 1) * DOT_GAP} r={0.72} fill={ink} />;
};

/** Thinking: two dots lead up to a bubble with three more. */
export const ThoughtBubble = ({ frame, unit, ink, background }: MaskingPropLook) => {
  const shown = useShownFrame(frame, THINKING);
  const trail = useAnimatedStyle(() => popStyle(shown.get().pres[THINKING] / 0.4));
  const bubble = useAnimatedStyle(() => popStyle((shown.get().pres[THINKING] - 0.35) / 0.65));
  return (
    <>
      <Canvas unit={unit} origin={[21.9, 4.15]} style={trail}>
        <Circle cx={21.9} cy={4.15} r={0.5} fill={ink} />
        <Circle cx={22.55} cy={3.35} r={0.9} fill={background} />
        <Circle cx={22.55} cy={3.35} r={0.78} fill={ink} />
      </Canvas>
      <Canvas unit={unit} origin={[23.3, 3.05]} style={bubble}>
        <Rect {...PILL} stroke={background} strokeWidth={1.64} />
        <Rect {...PILL} fill={background} stroke={ink} strokeWidth={1.4} />
        {[0, 1, 2].map((index) => (
          <BubbleDot key={index} frame={shown} index={index} ink={ink} />
        ))}
      </Canvas>
    </>
  );
};
