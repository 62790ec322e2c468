import { View } from 'react-native';
import { spacing } from '@/theme';
import { Text } from '@/ui';
import { type AgendaCounts, countLabel } from '../../presentation/agenda/agendaCount';

interface AgendaHeadingProps {
  title: string;
  counts: AgendaCounts;
  /** The count stands below the title. */
  stacked?: boolean;
}

/** Names the days below, with how much they hold. */
export const AgendaHeading = ({ title, counts, stacked = false }: AgendaHeadingProps) => (
  <View
    style={{
      flexDirection: stacked ? 'column' : 'row',
      alignItems: stacked ? 'flex-start' : 'baseline',
      flexWrap: 'wrap',
      columnGap: spacing.xs,
      marginBottom: spacing.xs,
    }}
  >
    <Text variant="heading">{title}</Text>
    <Text variant="bodySmall" tone="muted">
      {countLabel(counts)}
    </Text>
  </View>
);
