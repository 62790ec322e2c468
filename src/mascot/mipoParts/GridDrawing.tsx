import type { PropsWithChildren } from 'react';
import Svg from 'react-native-svg';
import type { GridBox } from './grid';

interface GridDrawingProps extends PropsWithChildren {
  /** The part of the grid that is seen. */
  box: GridBox;
  unit: number;
}

/** Shapes in units of the grid. */
export const GridDrawing = ({ box: { x, y, width, height }, unit, children }: GridDrawingProps) => (
  <Svg width={width * unit} height={height * unit} viewBox={`${x} ${y} ${width} ${height}`} fill="none">
    {children}
  </Svg>
);
