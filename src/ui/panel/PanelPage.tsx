import { type PropsWithChildren, useEffect } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { usePageProgress } from '../motion';
import { flipX } from '../text';
import { reachOf } from './outOfReach';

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
  const { progress, reduced, arrived } = usePageProgress(visible, onExited, !animateMount);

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
      {...reachOf(visible, arrived)}
    >
      {children}
    </Animated.View>
  );
};
