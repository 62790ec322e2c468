import Animated, { useAnimatedProps, useAnimatedStyle } from 'react-native-reanimated';
import { clamp, DRAFTING } from '../mipoMotion';
import {
  AnimatedPath,
  Canvas,
  GridDrawing,
  Path,
  placeOnGrid,
  popStyle,
  ROOM,
  roundLine,
} from '../mipoParts';
import { INK, inkPath, inkY } from './inkLine';
import type { MaskingPropLook } from './propLook';
import { useShownFrame } from './useShownFrame';

/** The room of the pencil's own drawing, whose tip is at 0, 0. */
const BOX = { x: -1, y: -8, width: 10, height: 10 };
/** Where that lies on the grid while the tip is at the line's beginning. */
const PLACE = { ...BOX, x: INK.x + BOX.x, y: INK.y + BOX.y };

/** Drafting: a pencil that writes a line over and over. */
export const Pencil = ({ frame, unit, ink, background }: MaskingPropLook) => {
  const shown = useShownFrame(frame, DRAFTING);
  const coming = useAnimatedStyle(() => popStyle(shown.get().pres[DRAFTING]));
  const line = useAnimatedProps(() => {
    const { write, fade } = shown.get();
    const written = clamp(write, 0, 1);
    return { d: inkPath(written), opacity: written < 0.01 ? 0 : fade };
  });
  const writing = useAnimatedStyle(() => {
    const x = INK.x + INK.length * clamp(shown.get().write, 0, 1);
    return {
      transform: [
        { translateX: (x - INK.x) * unit },
        { translateY: (inkY(x) - INK.y) * unit },
        { rotate: '22deg' },
        { scale: 0.8 },
      ],
    };
  });
  return (
    <Canvas
      unit={unit}
      origin={[17, 17]}
      style={coming}
      after={
        <Animated.View
          style={[
            { ...placeOnGrid(PLACE, unit, ROOM), transformOrigin: [-BOX.x * unit, -BOX.y * unit, 0] },
            writing,
          ]}
        >
          <GridDrawing box={BOX} unit={unit}>
            <Path
              d="M0 0l1.15-2.5 4.6-4.6a1.05 1.05 0 0 1 1.5 0l.15.15a1.05 1.05 0 0 1 0 1.5l-4.6 4.6Z"
              fill={background}
              stroke={ink}
              strokeWidth={0.85}
              {...roundLine}
            />
            <Path d="M1.15-2.5l1.35 1.35M4.95-6.3l1.35 1.35" stroke={ink} strokeWidth={0.7} {...roundLine} />
          </GridDrawing>
        </Animated.View>
      }
    >
      <AnimatedPath animatedProps={line} stroke={ink} strokeWidth={0.8} {...roundLine} />
    </Canvas>
  );
};
