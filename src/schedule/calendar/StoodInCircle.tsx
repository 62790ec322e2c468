import type { PropsWithChildren } from 'react';
import type { ViewStyle } from 'react-native';
import Animated, { type DerivedValue, type SharedValue, useAnimatedStyle } from 'react-native-reanimated';

interface StandInProps {
  hidden: DerivedValue<number> | SharedValue<number>;
  style: ViewStyle;
}

/** The selected day's circle, which another stands in for while that travels between the strip and the grid. */
export const StoodInCircle = ({ hidden, style, children }: PropsWithChildren<StandInProps>) => {
  const standIn = useAnimatedStyle(() => ({ opacity: hidden.get() > 0 ? 0 : 1 }));
  return <Animated.View style={[style, standIn]}>{children}</Animated.View>;
};
