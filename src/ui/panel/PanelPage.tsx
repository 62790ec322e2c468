import { type PropsWithChildren, useEffect, useEffectEvent } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { motion, reduceMotionFor, useSystemReducedMotion } from '../motion';
import { flipX } from '../text';
import { outOfReach } from './outOfReach';

const SHIFT = 24;

interface PanelPageProps {
  visible: boolean;
  /** Called when the page has left, or was never in sight. */
  onExited?: () => void;
  animateMount?: boolean;
}

/** A full page that comes forward and leaves in place. */
export const PanelPage = ({
  visible,
  onExited,
  animateMount = true,
  children,
}: PropsWithChildren<PanelPageProps>) => {
  const reduced = useSystemReducedMotion();
  const progress = useSharedValue(visible && !animateMount ? 1 : 0);

  const left = useEffectEvent(() => {
    if (!visible) onExited?.();
  });

  useEffect(() => {
    const timing = reduced ? motion.fade : visible ? motion.enter : motion.exit;
    progress.set(
      withTiming(visible ? 1 : 0, { ...timing, reduceMotion: reduceMotionFor(false) }, (finished) => {
        if (finished && !visible) scheduleOnRN(left);
      }),
    );
  }, [visible, reduced, progress]);

  useEffect(() => {
    if (progress.get() === 0) onExited?.();
  }, [onExited, progress]);

  const style = useAnimatedStyle(() => ({
    opacity: progress.get(),
    transform: [{ translateX: reduced ? 0 : (1 - progress.get()) * SHIFT * flipX }],
  }));

  return (
    <Animated.View
      className="bg-canvas"
      style={[StyleSheet.absoluteFill, style]}
      {...(visible ? null : outOfReach)}
    >
      {children}
    </Animated.View>
  );
};
