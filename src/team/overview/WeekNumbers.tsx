import { View } from 'react-native';
import type { ActivityCounts } from '@/data/schemas';
import { formatNumber, t } from '@/i18n';
import { spacing } from '@/theme';
import { Card, Text, useLargeText } from '@/ui';
import { ACTIVITIES } from './memberOrder';

/** What was done in a week. */
export const WeekNumbers = ({ counts }: { counts: ActivityCounts }) => {
  const inOneRow = !useLargeText();
  return (
    <Card>
      <View
        style={{
          flexDirection: 'row',
          flexWrap: inOneRow ? 'nowrap' : 'wrap',
          gap: spacing.xs,
          paddingVertical: spacing.md,
        }}
      >
        {ACTIVITIES.map((activity) => {
          const label = t(`team.count.${activity}`);
          const count = counts[activity];
          return (
            <View
              key={activity}
              accessible
              role="img"
              aria-label={t('team.a11y.count', { label, count })}
              style={{ flexGrow: 1, flexBasis: inOneRow ? 0 : '40%', minWidth: 0, alignItems: 'center' }}
            >
              <Text variant="title" numberOfLines={1}>
                {formatNumber(count)}
              </Text>
              <Text variant="bodySmall" tone="muted" style={{ textAlign: 'center' }}>
                {label}
              </Text>
            </View>
          );
        })}
      </View>
    </Card>
  );
};
