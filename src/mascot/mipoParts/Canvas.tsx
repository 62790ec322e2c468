import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import Animated, { type AnimatedStyle } from 'react-native-reanimated';
import { GridDrawing } from './GridDrawing';
import { canvasOrigin, type GridPoint, placeOnGrid, ROOM } from './grid';

interface CanvasProps {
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
      { ...placeOnGrid(ROOM, unit), pointerEvents: 'none' },
      origin && { transformOrigin: canvasOrigin(...origin, unit) },
      style,
    ]}
  >
    <GridDrawing box={ROOM} unit={unit}>
      {children}
    </GridDrawing>
    {after}
  </Animated.View>
);
