import { View } from 'react-native';
import { radii, spacing } from '@/theme';
import { Text, textEnd, useLargeText } from '@/ui';
import type { BlockOf } from '../../presentation/replyTypes';
import type { SummaryBar } from '../../presentation/summary';
import { BarFill, useEdgeColor } from './BarFill';
import { barPreset } from './summaryColors';

const BAR_HEIGHT = 8;
const LABEL_WIDTH = 80;
/** For "12 小时 30 分钟". */
const VALUE_WIDTH = 100;

interface SummaryRowProps {
  block: BlockOf<'summary'>;
  bar: SummaryBar;
}

export const Dot = ({ color }: { color: string }) => (
  <View style={{ width: 8, height: 8, borderRadius: radii.pill, backgroundColor: color }} />
);

const SummaryRow = ({ block, bar }: SummaryRowProps) => {
  const isLarge = useLargeText();
  const edgeOf = useEdgeColor();
  const label = (
    <View
      style={[
        { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
        isLarge ? { flex: 1 } : { width: LABEL_WIDTH },
      ]}
    >
      {block.group === 'category' && <Dot color={edgeOf(barPreset(block, bar))} />}
      <Text variant="bodySmall" numberOfLines={isLarge ? undefined : 1} style={{ flexShrink: 1 }}>
        {bar.label}
      </Text>
    </View>
  );
  const track = (
    <View style={{ height: BAR_HEIGHT, flex: isLarge ? undefined : 1 }}>
      {bar.share > 0 && <BarFill block={block} bar={bar} width={`${bar.share * 100}%`} height={BAR_HEIGHT} />}
    </View>
  );
  const value = (
    <Text variant="bodySmall" style={!isLarge && { width: VALUE_WIDTH, textAlign: textEnd }}>
      {bar.value}
    </Text>
  );
  if (isLarge) {
    return (
      <View style={{ gap: 4, paddingVertical: 6 }}>
        <View style={{ flexDirection: 'row', gap: spacing.sm }}>
          {label}
          {value}
        </View>
        {track}
      </View>
    );
  }
  return (
    <View style={{ minHeight: 32, flexDirection: 'row', alignItems: 'center', gap: spacing.sm }}>
      {label}
      {track}
      {value}
    </View>
  );
};

/** The groups of a summary one below the other. */
export const SummaryRows = ({ block, bars }: { block: BlockOf<'summary'>; bars: readonly SummaryBar[] }) =>
  bars.map((bar) => <SummaryRow key={bar.key} block={block} bar={bar} />);
