import { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { type AgentFrame, DATES, READING } from '../mipoMotion';
import { Canvas, CORNER_LINE, Face, OUTLINE_STROKE, Path, roundLine } from '../mipoParts';

interface OutlineFaceProps {
  frame: SharedValue<AgentFrame>;
  unit: number;
  ink: string;
}

/** What the outlined card shows: its fold and the face. Both give way to the calendar. */
export const OutlineFace = ({ frame, unit, ink }: OutlineFaceProps) => {
  const fading = useAnimatedStyle(() => ({ opacity: 1 - frame.get().pres[DATES] }));
  return (
    <Canvas unit={unit} style={fading}>
      <Path d={CORNER_LINE} stroke={ink} strokeWidth={OUTLINE_STROKE} {...roundLine} />
      <Face frame={frame} ink={ink} eye={1.4} wink={1.1} mouth={0.85} hideMouth={READING} />
    </Canvas>
  );
};
