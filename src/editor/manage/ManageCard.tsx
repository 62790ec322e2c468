import { memo } from 'react';
import { View } from 'react-native';
import type { DateKey, ScheduleItem } from '@/core';
import { useCategories } from '@/data';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { MatchText } from '@/schedule';
import { iconSizes, radii, spacing } from '@/theme';
import { Icon, SelectionCard, Text, useTextRole } from '@/ui';
import { manageDetail, manageWhen } from './manageWording';

const Lead = ({ item }: { item: ScheduleItem }) => {
  const { colors } = usePreferences();
  const { categoryColors } = useCategories();
  if (item.itemType === 'reminder') {
    return <Icon name={item.alarm ? 'alarm' : 'bell'} size={iconSizes.sm} color={colors.muted} />;
  }
  const { edge } = categoryColors(item.categoryId, item.colorId);
  return <View style={{ width: 8, height: 8, borderRadius: radii.pill, backgroundColor: edge }} />;
};

export interface ManageCardProps {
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
          <Lead item={item} />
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
