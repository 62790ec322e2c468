import { useAnimatedProps, useAnimatedStyle } from 'react-native-reanimated';
import { clamp, DATES } from '../mipoMotion';
import { AnimatedCircle, Canvas, Circle, Path, roundLine } from '../mipoParts';
import type { MaskingPropLook } from './propLook';
import { useShownFrame } from './useShownFrame';

const DAYS = Array.from({ length: 12 }, (_, index) => ({
  x: 7.1 + (index % 4) * 3.3,
  y: 10.6 + Math.floor(index / 4) * 3.1,
}));

const DayDots = ({ ink }: { ink: string }) =>
  DAYS.map(({ x, y }) => <Circle key={`${x} ${y}`} cx={x} cy={y} r={0.55} fill={ink} />);

/** Choosing dates: the card becomes a calendar, whose page folds up from the days beneath. */
export const CalendarFace = ({ frame, unit, ink, background }: MaskingPropLook) => {
  const shown = useShownFrame(frame, DATES);
  const face = useAnimatedStyle(() => ({ opacity: shown.get().pres[DATES] }));
  const ring = useAnimatedProps(() => ({ opacity: shown.get().pick }));
  const page = useAnimatedStyle(() => {
    const { flip, pres } = shown.get();
    const k = clamp(flip, 0, 1);
    return {
      opacity: k >= 0.999 ? 0 : pres[DATES],
      transform: [{ scaleY: Math.max(0.001, Math.cos((Math.PI * k) / 2)) }],
    };
  });
  return (
    <>
      <Canvas unit={unit} style={face}>
        <Path d="M8.6 1.9v2.9M15.4 1.9v2.9" stroke={ink} strokeWidth={1.3} {...roundLine} />
        <Path d="M3.6 7.6h16.9" stroke={ink} strokeWidth={1} {...roundLine} />
        <DayDots ink={ink} />
        <AnimatedCircle animatedProps={ring} cx={13.7} cy={13.7} r={1.55} stroke={ink} strokeWidth={0.8} />
      </Canvas>
      <Canvas unit={unit} origin={[12, 8.2]} style={page}>
        <Path d="M4.1 8.2h15.8v9.2a2.4 2.4 0 0 1-2.4 2.4H6.3a2.2 2.2 0 0 1-2.2-2.2Z" fill={background} />
        <DayDots ink={ink} />
        <Path d="M4.4 8.2h15.2" stroke={ink} strokeWidth={0.8} {...roundLine} />
      </Canvas>
    </>
  );
};
