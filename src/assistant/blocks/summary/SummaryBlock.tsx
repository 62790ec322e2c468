import { View } from 'react-native';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { Badge, Text, useLargeText } from '@/ui';
import type { BlockOf } from '../../presentation/replyTypes';
import {
  type SummaryHeading,
  summaryBars,
  summaryColumns,
  summaryHeader,
  summaryLabel,
} from '../../presentation/summary';
import { ReplyCard } from '../ReplyCard';
import { useEdgeColor } from './BarFill';
import { SummaryColumns } from './SummaryColumns';
import { Dot, SummaryRows } from './SummaryRows';
import { partPreset } from './summaryColors';

const Legend = ({ entries }: { entries: NonNullable<BlockOf<'summary'>['legend']> }) => {
  const edgeOf = useEdgeColor();
  return (
    <View
      aria-hidden
      style={{
        flexDirection: 'row',
        flexWrap: 'wrap',
        columnGap: spacing.sm,
        rowGap: 4,
        marginTop: spacing.sm,
      }}
    >
      {entries.map((entry) => (
        <View key={entry.key} style={{ flexDirection: 'row', alignItems: 'center', gap: 6 }}>
          <Dot color={edgeOf(partPreset(entry))} />
          <Text variant="caption">{entry.label}</Text>
        </View>
      ))}
    </View>
  );
};

const Total = ({ total, detail }: Pick<SummaryHeading, 'total' | 'detail'>) => (
  <View
    style={{
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'baseline',
      columnGap: spacing.xs,
      marginTop: spacing.xs,
    }}
  >
    <Text variant="title">{total}</Text>
    <Text variant="bodySmall" tone="muted">
      {detail}
    </Text>
  </View>
);

/** How much time the schedule held, in groups. */
export const SummaryBlock = ({ block }: { block: BlockOf<'summary'> }) => {
  const isLarge = useLargeText();
  const { heading, range, total, detail, note, empty } = summaryHeader(block);
  const inColumns = summaryColumns(block, isLarge);
  const bars = summaryBars(block, inColumns);
  const Chart = inColumns ? SummaryColumns : SummaryRows;
  return (
    <ReplyCard style={{ gap: 4 }}>
      <Badge label={t('ask.summary.badge')} />
      <Text variant="heading" style={{ marginTop: spacing.xs }}>
        {heading}
      </Text>
      <Text variant="bodySmall" tone="muted">
        {range}
      </Text>
      {block.events === 0 ? (
        <View style={{ gap: 4, marginTop: spacing.xs }}>
          <Text variant="itemTitle">{empty.title}</Text>
          <Text variant="bodySmall" tone="muted">
            {empty.detail}
          </Text>
        </View>
      ) : (
        <>
          <Total total={total} detail={detail} />
          <View
            accessible
            role="img"
            aria-label={summaryLabel(block, bars)}
            style={{ marginTop: spacing.sm }}
          >
            <Chart block={block} bars={bars} />
          </View>
          {block.legend && block.legend.length > 0 && <Legend entries={block.legend} />}
          <Text variant="bodySmall" tone="muted" style={{ marginTop: spacing.sm }}>
            {note}
          </Text>
        </>
      )}
    </ReplyCard>
  );
};
