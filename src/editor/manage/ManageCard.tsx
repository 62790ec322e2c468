import { memo } from 'react';
import { View } from 'react-native';
import type { DateKey, ScheduleItem } from '@/core';
import { useCategories } from '@/data';
import { t } from '@/i18n';
import { ItemLead, MatchText } from '@/items';
import { usePreferences } from '@/preferences';
import { iconSizes, spacing } from '@/theme';
import { SelectionCard, Text, useTextRole } from '@/ui';
import { manageDetail, manageWhen } from './manageWording';

interface ManageCardProps {
  item: ScheduleItem;
  events: readonly ScheduleItem[];
  selected: boolean;
  /** The search whose matches are marked. */
  query: string;
  today: DateKey;
  onToggle: (id: string) => void;
}

/** One item of the management list; many are drawn, so each only when something of its own changes. */
export const ManageCard = memo(({ item, events, selected, query, today, onToggle }: ManageCardProps) => {
  const { zone, timeFormat } = usePreferences();
  const { categories } = useCategories();
  const { lineHeight } = useTextRole('itemTitle');
  const detail = manageDetail(item, events, categories, today, zone);
  return (
    <SelectionCard
      multiple
      selected={selected}
      label={t('manage.list.selectA11y', { title: item.title })}
      onPress={() => onToggle(item.id)}
    >
      <View style={{ flexDirection: 'row', gap: spacing.xs }}>
        <View
          style={{
            width: iconSizes.sm,
            height: lineHeight,
            marginTop: 4,
            alignItems: 'center',
            justifyContent: 'center',
          }}
        >
          <ItemLead event={item} />
        </View>
        <View style={{ flex: 1, minWidth: 0, paddingTop: 4 }}>
          <MatchText text={item.title} query={query} />
          <Text variant="bodySmall">{manageWhen(item, events, timeFormat, zone)}</Text>
          {detail !== '' && (
            <Text variant="caption" tone="muted">
              {detail}
            </Text>
          )}
        </View>
      </View>
    </SelectionCard>
  );
});
