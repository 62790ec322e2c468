import Animated, {
  type SharedValue,
  useAnimatedProps,
  useAnimatedStyle,
  useDerivedValue,
} from 'react-native-reanimated';
import { type AgentFrame, clamp, easeOut, SEARCHING } from '../mipoMotion';
import { AnimatedCircle, AnimatedRect, GridDrawing, Path, placeOnGrid, roundLine } from '../mipoParts';
import type { PropLook } from './propLook';
import { TILES, tileMark, tilePlace } from './stripTiles';
import { useShownFrame } from './useShownFrame';

/** Just wide enough for five whole days. */
const STRIP = { x: 1.6, y: 21.4, width: 20.8, height: 5 };
const TILE = { x: -0.6, y: 21.6, width: 4.3, height: 4.5 };
const TILE_GAP = 4.2;
/** The middle of a tile's drawing, and of the strip on the grid. */
const TILE_MIDDLE = 1.55;
const MIDDLE = 12;

interface DayTileProps {
  frame: SharedValue<AgentFrame>;
  index: number;
  unit: number;
  ink: string;
}

const DayTile = ({ frame, index, unit, ink }: DayTileProps) => {
  // Numbers, so that a day that stands still between two slides is left alone.
  const place = useDerivedValue(() => tilePlace(index, frame.get().scroll));
  const mark = useDerivedValue(() => {
    const { scroll, found } = frame.get();
    return tileMark(index, scroll, found);
  });
  const sliding = useAnimatedStyle(() => ({
    transform: [{ translateX: (MIDDLE - TILE_MIDDLE + place.get() * TILE_GAP) * unit }],
  }));
  const outline = useAnimatedProps(() => ({ strokeWidth: 0.75 + 0.45 * mark.get() }));
  const dot = useAnimatedProps(() => ({ opacity: 0.25 + 0.75 * mark.get() }));
  return (
    <Animated.View style={[placeOnGrid(TILE, unit, STRIP), sliding]}>
      <GridDrawing box={TILE} unit={unit}>
        <AnimatedRect
          animatedProps={outline}
          x={0}
          y={22.2}
          width={3.1}
          height={3.3}
          rx={0.8}
          ry={0.8}
          stroke={ink}
        />
        <Path d="M0.9 23.3h1.3" stroke={ink} strokeWidth={0.6} {...roundLine} />
        <AnimatedCircle animatedProps={dot} cx={TILE_MIDDLE} cy={24.5} r={0.42} fill={ink} />
      </GridDrawing>
    </Animated.View>
  );
};

/** Searching: days that slide past below the figure. */
export const DayStrip = ({ frame, unit, ink }: PropLook) => {
  const shown = useShownFrame(frame, SEARCHING);
  const coming = useAnimatedStyle(() => {
    const p = clamp(shown.get().pres[SEARCHING], 0, 1);
    return { opacity: clamp(2 * p, 0, 1), transform: [{ translateY: (1 - easeOut(p)) * 3 * unit }] };
  });
  return (
    <Animated.View
      style={[{ ...placeOnGrid(STRIP, unit), overflow: 'hidden', pointerEvents: 'none' }, coming]}
    >
      {TILES.map((index) => (
        <DayTile key={index} frame={shown} index={index} unit={unit} ink={ink} />
      ))}
    </Animated.View>
  );
};
