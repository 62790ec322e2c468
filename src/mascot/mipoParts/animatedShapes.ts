import Animated from 'react-native-reanimated';
import { Circle, Line, Path, Rect } from 'react-native-svg';

export { Circle, Line, Path, Rect };

/** Shapes whose attributes can be set on every frame. */
export const AnimatedPath = Animated.createAnimatedComponent(Path);
export const AnimatedRect = Animated.createAnimatedComponent(Rect);
export const AnimatedCircle = Animated.createAnimatedComponent(Circle);
export const AnimatedLine = Animated.createAnimatedComponent(Line);
