import Animated, { FadeIn, FadeOut } from 'react-native-reanimated';
import { motion, reduceMotionFor, useSystemReducedMotion } from '@/ui';

// The ring itself tells what was asked for: it fades also where other motion is reduced.
const reduceMotion = reduceMotionFor(false);

/** The outline of an occurrence that was asked for or has just changed. */
export const FocusRing = ({ color, radius }: { color: string; radius: number }) => {
  const reduced = useSystemReducedMotion();
  const [appear, leave] = reduced
    ? [motion.fade.duration, motion.fade.duration]
    : [motion.appear, motion.exit.duration];
  return (
    <Animated.View
      pointerEvents="none"
      entering={FadeIn.duration(appear).reduceMotion(reduceMotion)}
      exiting={FadeOut.duration(leave).reduceMotion(reduceMotion)}
      style={{
        position: 'absolute',
        top: 0,
        bottom: 0,
        left: 0,
        right: 0,
        borderRadius: radius,
        borderWidth: 2,
        borderColor: color,
      }}
    />
  );
};
