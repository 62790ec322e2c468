import { type DimensionValue, View } from 'react-native';
import { usePreferences } from '@/preferences';
import { type ColorPreset, radii } from '@/theme';
import type { BlockOf } from '../../presentation/replyTypes';
import type { SummaryBar } from '../../presentation/summary';
import { barPreset, partPreset } from './summaryColors';

/** The edge colour of a preset in the app's appearance; muted without one. */
export const useEdgeColor = (): ((preset: ColorPreset | null) => string) => {
  const { colors, dark } = usePreferences();
  return (preset) => preset?.[dark ? 'dark' : 'light'].edge ?? colors.muted;
};

interface BarFillProps {
  block: BlockOf<'summary'>;
  bar: SummaryBar;
  /** A column stands, with its first part at the bottom. */
  upright?: boolean;
  width: DimensionValue;
  height: number;
}

/** A bar in its colour, or in those of its parts. */
export const BarFill = ({ block, bar, upright = false, width, height }: BarFillProps) => {
  const edgeOf = useEdgeColor();
  return (
    <View
      style={{
        width,
        maxWidth: upright ? 36 : undefined,
        height,
        flexDirection: upright ? 'column-reverse' : 'row',
        gap: 1,
        borderRadius: upright ? radii.mark : radii.pill,
        overflow: 'hidden',
        backgroundColor: bar.parts ? undefined : edgeOf(barPreset(block, bar)),
      }}
    >
      {bar.parts?.map((part) => (
        <View
          key={part.key}
          style={{
            flexGrow: part.minutes,
            flexBasis: 0,
            [upright ? 'minHeight' : 'minWidth']: 1,
            backgroundColor: edgeOf(partPreset(part)),
          }}
        />
      ))}
    </View>
  );
};
