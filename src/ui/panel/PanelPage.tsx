import { type PropsWithChildren, useEffect, useEffectEvent } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { usePreferences } from '@/preferences';
import { motion, reduceMotionFor, useSystemReducedMotion } from '../motion';
import { flipX } from '../text';

const SHIFT = 24;

// A browser's keyboard can't reach into an inert page; the phone ignores the word.
const inert = { inert: true };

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
  const { colors } = usePreferences();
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
      style={[StyleSheet.absoluteFill, { backgroundColor: colors.canvas }, style]}
      pointerEvents={visible ? 'auto' : 'none'}
      aria-hidden={!visible}
      {...(visible ? null : inert)}
    >
      {children}
    </Animated.View>
  );
};
