/*
 * Draws the filled figure of a guide from the shared frame that `useGuideFrame` moves; apart from
 * `size`, its props go to that hook unchanged. Card, corner and face share one canvas in that
 * order, so the face is painted over both.
 */
import { View } from 'react-native';
import { mipoColors } from '@/theme';
import { keepLTR } from '@/ui';
import { Body, CARD, Canvas, CORNER_FILL, Face, GRID, OUTLINE_STROKE, Path, Tilt } from '../mipoParts';
import { type GuideProps, useGuideFrame } from './useGuideFrame';

interface DayBuddyProps extends GuideProps {
  size?: number;
}

/**
 * Read once as the module loads: unlike the outlined figure, this one takes no colour from the
 * preferences.
 */
const { card, corner, face } = mipoColors;

/** Mipo as a guide, who looks at what the user shall do and winks when it is done. */
export const DayBuddy = ({ size = 28, ...guide }: DayBuddyProps) => {
  const frame = useGuideFrame(guide);
  return (
    <View aria-hidden style={[keepLTR, { width: size, height: size, pointerEvents: 'none' }]}>
      <Body frame={frame} size={size}>
        <Tilt size={size}>
          <Canvas unit={size / GRID}>
            <Path d={CARD} fill={card} stroke={card} strokeWidth={OUTLINE_STROKE} strokeLinejoin="round" />
            <Path
              d={CORNER_FILL}
              fill={corner}
              stroke={corner}
              strokeWidth={OUTLINE_STROKE}
              strokeLinejoin="round"
            />
            <Face frame={frame} ink={face} eye={1.5} wink={1.2} mouth={1} focusMouth={false} />
          </Canvas>
        </Tilt>
      </Body>
    </View>
  );
};
