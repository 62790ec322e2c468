import { type SharedValue, useAnimatedProps } from 'react-native-reanimated';
import type { ActivityIndex, AgentFrame } from '../mipoMotion';
import { AnimatedPath, AnimatedRect } from './animatedShapes';
import { capsule, LEFT_EYE, mouthPath, RIGHT_EYE, WINK } from './faceShapes';
import { roundLine } from './roundLine';

interface FaceProps {
  frame: SharedValue<AgentFrame>;
  ink: string;
  /** The width of an eye, and of the lines of the wink and the mouth. */
  eye: number;
  wink: number;
  mouth: number;
  /** Whether the mouth is plain at work; otherwise it always smiles. */
  focusMouth?: boolean;
  /** The activity whose prop covers the mouth. */
  hideMouth?: ActivityIndex;
}

interface MouthProps extends Pick<FaceProps, 'frame' | 'ink' | 'hideMouth'> {
  width: number;
  smiles: boolean;
  /** Whether the other mouth takes its place at times. */
  shared: boolean;
}

const Mouth = ({ frame, ink, width, smiles, shared, hideMouth }: MouthProps) => {
  const shape = useAnimatedProps(() => {
    const now = frame.get();
    const weight = !shared ? 1 : smiles ? now.smile : 1 - now.smile;
    const uncovered = hideMouth === undefined ? 1 : 1 - now.pres[hideMouth];
    return { d: mouthPath(smiles, now), opacity: weight * uncovered };
  });
  return <AnimatedPath animatedProps={shape} stroke={ink} strokeWidth={width} strokeLinecap="round" />;
};

/** Two eyes, of which the right one can wink, and the mouth. */
export const Face = (props: FaceProps) => {
  const { frame, ink, eye, wink, mouth, focusMouth = true, hideMouth } = props;
  const leftEye = useAnimatedProps(() => {
    const now = frame.get();
    return capsule(LEFT_EYE, 1 - now.blink, eye, now);
  });
  const rightEye = useAnimatedProps(() => {
    const now = frame.get();
    const openness = Math.min(1 - now.blink, now.rightEye);
    return { ...capsule(RIGHT_EYE, openness, eye, now), opacity: now.rightEye <= 0.02 ? 0 : 1 };
  });
  const winking = useAnimatedProps(() => ({ opacity: frame.get().wink }));
  const mouths = { frame, ink, width: mouth, hideMouth, shared: focusMouth };
  return (
    <>
      <AnimatedRect animatedProps={leftEye} width={eye} rx={eye / 2} fill={ink} />
      <AnimatedRect animatedProps={rightEye} width={eye} rx={eye / 2} fill={ink} />
      <AnimatedPath animatedProps={winking} d={WINK} stroke={ink} strokeWidth={wink} {...roundLine} />
      <Mouth {...mouths} smiles />
      {focusMouth && <Mouth {...mouths} smiles={false} />}
    </>
  );
};
