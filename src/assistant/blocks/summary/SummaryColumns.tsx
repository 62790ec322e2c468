import { View } from 'react-native';
import { usePreferences } from '@/preferences';
import { radii, spacing } from '@/theme';
import { Text } from '@/ui';
import type { BlockOf } from '../../presentation/replyTypes';
import type { SummaryBar } from '../../presentation/summary';
import { BarFill } from './BarFill';

const HEIGHT = 72;
const LEAST_HEIGHT = 4;
const WIDTH = '70%';

/** The unit below its number: side by side, seven columns of a phone would cut it. */
const onTwoLines = (value: string): string => value.replace(' ', '\n');

interface SummaryChartProps {
  block: BlockOf<'summary'>;
  bars: readonly SummaryBar[];
}

const Nothing = () => {
  const { colors } = usePreferences();
  return (
    <View
      style={{
        width: WIDTH,
        maxWidth: 36,
        height: 2,
        borderRadius: radii.mark,
        backgroundColor: colors.line,
      }}
    />
  );
};

/** The groups of a summary side by side. */
export const SummaryColumns = ({ block, bars }: SummaryChartProps) => (
  <View style={{ flexDirection: 'row', gap: spacing.xs }}>
    {bars.map((bar) => (
      <View key={bar.key} style={{ flex: 1, minWidth: 0, alignItems: 'center', gap: 4 }}>
        <View style={{ width: '100%', height: HEIGHT, justifyContent: 'flex-end', alignItems: 'center' }}>
          {bar.share > 0 ? (
            <BarFill
              upright
              block={block}
              bar={bar}
              width={WIDTH}
              height={Math.max(LEAST_HEIGHT, Math.round(bar.share * HEIGHT))}
            />
          ) : (
            <Nothing />
          )}
        </View>
        <Text variant="caption" tone="muted" numberOfLines={1}>
          {bar.label}
        </Text>
        <Text variant="caption" numberOfLines={2} style={{ textAlign: 'center' }}>
          {onTwoLines(bar.value)}
        </Text>
      </View>
    ))}
  </View>
);
