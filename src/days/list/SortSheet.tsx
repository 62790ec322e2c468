import { type DayOrder, dayOrders } from '@/core';
import { type TextKey, t } from '@/i18n';
import { spacing } from '@/theme';
import { ActionRow, Sheet, Text } from '@/ui';

const orderKeys: Record<DayOrder, TextKey> = {
  nearest: 'days.sort.nearest',
  'date-asc': 'days.sort.dateAsc',
  'date-desc': 'days.sort.dateDesc',
  'name-asc': 'days.sort.nameAsc',
  'name-desc': 'days.sort.nameDesc',
};

export const orderLabel = (order: DayOrder): string => t(orderKeys[order]);

interface SortSheetProps {
  sort: DayOrder;
  onChoose: (sort: DayOrder) => void;
  onClose: () => void;
}

export const SortSheet = ({ sort, onChoose, onClose }: SortSheetProps) => (
  <Sheet visible title={t('days.sort.title')} onClose={onClose}>
    {dayOrders.map((order) => (
      <ActionRow
        key={order}
        label={orderLabel(order)}
        selected={order === sort}
        onPress={() => onChoose(order)}
      />
    ))}
    <Text variant="bodySmall" tone="muted" style={{ marginTop: spacing.sm }}>
      {t('days.sort.help')}
    </Text>
  </Sheet>
);
