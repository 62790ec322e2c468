/*
 * Stacks square layers of the figure's size on one another and turns grid units into pixels. Body
 * reads the shared frame inside an animated style, so its children move without React rendering
 * again.
 */
import type { PropsWithChildren } from 'react';
import { View, type ViewStyle } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import type { AgentFrame } from '../mipoMotion';
import { GRID, PIVOT, TILT } from './grid';

const layer = (size: number): ViewStyle => ({
  position: 'absolute',
  left: 0,
  top: 0,
  width: size,
  height: size,
  pointerEvents: 'none',
});

interface BodyProps extends PropsWithChildren {
  frame: SharedValue<AgentFrame>;
  size: number;
}

/** Moves what it holds as the figure moves. */
export const Body = ({ frame, size, children }: BodyProps) => {
  const unit = size / GRID;
  const moving = useAnimatedStyle(() => {
    const { by, rot, sx, sy } = frame.get();
    // The order matters: the shift comes before the turn, so `by` stays vertical however far the
    // body leans, and the scaling follows the body's own leaning axes.
    return {
      transform: [{ translateY: by * unit }, { rotate: `${rot}deg` }, { scaleX: sx }, { scaleY: sy }],
    };
  });
  const [x, y] = PIVOT;
  return (
    <Animated.View style={[layer(size), { transformOrigin: [x * unit, y * unit, 0] }, moving]}>
      {children}
    </Animated.View>
  );
};

/** The lean of the card and of all that is on it. */
export const Tilt = ({ size, children }: PropsWithChildren<{ size: number }>) => (
  <View style={[layer(size), { transform: [{ rotate: `${TILT}deg` }] }]}>{children}</View>
);
