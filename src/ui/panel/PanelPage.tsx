import { type PropsWithChildren, useEffect, useLayoutEffect, useRef } from 'react';
import { StyleSheet, type View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { givePageFocus } from '@/platform/pageFocus';
import { usePageProgress } from '../motion';
import { flipX } from '../text';
import { reachOf } from './outOfReach';

const SHIFT = 24;

interface PanelPageProps {
  visible: boolean;
  /** It gets the keyboard until it closes, also while another page covers it. */
  open?: boolean;
  /** Called when the page has left, or was never in sight. */
  onExited?: () => void;
  animateMount?: boolean;
}

/** A full page that comes forward and leaves in place. */
export const PanelPage = ({
  visible,
  open = false,
  onExited,
  animateMount = true,
  children,
}: PropsWithChildren<PanelPageProps>) => {
  const { progress, reduced, arrived } = usePageProgress(visible, onExited, !animateMount);

  const page = useRef<View>(null);
  useLayoutEffect(() => (open ? givePageFocus(page.current) : undefined), [open]);

  useEffect(() => {
    if (progress.get() === 0) onExited?.();
  }, [onExited, progress]);

  const style = useAnimatedStyle(() => ({
    opacity: progress.get(),
    transform: [{ translateX: reduced ? 0 : (1 - progress.get()) * SHIFT * flipX }],
  }));

  return (
    <Animated.View
      ref={page}
      className="bg-canvas"
      style={[StyleSheet.absoluteFill, style]}
      {...reachOf(visible, arrived)}
    >
      {children}
    </Animated.View>
  );
};
