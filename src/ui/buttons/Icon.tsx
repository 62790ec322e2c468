import { View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { Feather, type FeatherName } from '@/platform/glyphs';
import { usePreferences } from '@/preferences';
import { mirrorGlyph } from '../text';

export type IconName = FeatherName | 'alarm';

/** Glyphs that point a way. */
const pointing: ReadonlySet<IconName> = new Set<IconName>([
  'arrow-left',
  'arrow-right',
  'arrow-up-left',
  'arrow-up-right',
  'arrow-down-left',
  'arrow-down-right',
  'chevron-left',
  'chevron-right',
  'chevrons-left',
  'chevrons-right',
  'corner-up-left',
  'corner-up-right',
  'corner-down-left',
  'corner-down-right',
  'log-in',
  'log-out',
  'send',
]);

interface IconProps {
  name: IconName;
  size?: number;
  color?: string;
  /** Whether it turns round where the interface runs from right to left. */
  directional?: boolean;
}

/** An alarm clock drawn like its neighbours: round line ends, two units wide on a field of 24. */
const AlarmGlyph = ({ size, color }: { size: number; color: string }) => (
  <Svg width={size} height={size} viewBox="0 0 24 24" fill="none" aria-hidden>
    <Path
      d="M12 21a8 8 0 1 0 0-16 8 8 0 0 0 0 16ZM12 9v4l2.5 1.5M5 3 2 6M19 3l3 3M6.5 19 4.5 21.5M17.5 19l2 2.5"
      stroke={color}
      strokeWidth={2}
      strokeLinecap="round"
      strokeLinejoin="round"
    />
  </Svg>
);

export const Icon = ({ name, size = 20, color, directional }: IconProps) => {
  const { colors } = usePreferences();
  const used = color ?? colors.ink;
  const glyph =
    name === 'alarm' ? (
      <AlarmGlyph size={size} color={used} />
    ) : (
      <Feather name={name} size={size} color={used} style={{ lineHeight: size }} aria-hidden />
    );
  return mirrorGlyph && (directional ?? pointing.has(name)) ? (
    <View style={mirrorGlyph}>{glyph}</View>
  ) : (
    glyph
  );
};
