import { View } from 'react-native';
import { openCustomer, StageBadge } from '@/customerBook';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { spacing } from '@/theme';
import { Card, PressableOpacity, Text, useLargeText } from '@/ui';
import type { QuietCustomer } from './homePlan';

/** The customers that nobody has spoken to for long. */
export const QuietCustomers = ({ quiet }: { quiet: readonly QuietCustomer[] }) => {
  const { colors } = usePreferences();
  const flexWrap = useLargeText() ? 'wrap' : 'nowrap';
  return (
    <Card>
      {quiet.map(({ customer: { id, name, stage }, days }, index) => (
        <PressableOpacity
          key={id}
          role="button"
          onPress={() => openCustomer(id)}
          style={{
            minHeight: 56,
            flexDirection: 'row',
            flexWrap,
            alignItems: 'center',
            justifyContent: 'space-between',
            columnGap: spacing.sm,
            paddingVertical: spacing.sm,
            borderTopWidth: index > 0 ? 1 : 0,
            borderTopColor: colors.line,
          }}
        >
          <View
            style={{
              flexShrink: 1,
              flexDirection: 'row',
              flexWrap,
              alignItems: 'center',
              columnGap: spacing.xs,
            }}
          >
            <Text variant="itemTitle" userContent numberOfLines={1} style={{ flexShrink: 1 }}>
              {name}
            </Text>
            <View style={{ flexShrink: 0 }}>
              <StageBadge stage={stage} />
            </View>
          </View>
          <Text variant="bodySmall" tone="muted" style={{ flexShrink: 0 }}>
            {days === null ? t('home.quiet.never') : t('home.quiet.days', { count: days })}
          </Text>
        </PressableOpacity>
      ))}
    </Card>
  );
};
