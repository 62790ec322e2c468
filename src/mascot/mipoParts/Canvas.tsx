import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import Animated, { type AnimatedStyle } from 'react-native-reanimated';
import Svg from 'react-native-svg';
import { canvasOrigin, type GridPoint, ROOM } from './grid';

export interface CanvasProps {
  unit: number;
  /** What the canvas turns and grows about. */
  origin?: GridPoint;
  style?: StyleProp<AnimatedStyle<ViewStyle>>;
  /** The drawing, in units of the grid. */
  children?: ReactNode;
  /** Views that move with the drawing. */
  after?: ReactNode;
}

/** A drawing over the whole room of a figure. */
export const Canvas = ({ unit, origin, style, children, after }: CanvasProps) => (
  <Animated.View
    style={[
      {
        position: 'absolute',
        left: ROOM.x * unit,
        top: ROOM.y * unit,
        width: ROOM.width * unit,
        height: ROOM.height * unit,
        pointerEvents: 'none',
      },
      origin && { transformOrigin: canvasOrigin(...origin, unit) },
      style,
    ]}
  >
    <Svg
      width={ROOM.width * unit}
      height={ROOM.height * unit}
      viewBox={`${ROOM.x} ${ROOM.y} ${ROOM.width} ${ROOM.height}`}
      fill="none"
    >
      {children}
    </Svg>
    {after}
  </Animated.View>
);
