import { View } from 'react-native';
import { t } from '@/i18n';
import { reminderIcon } from '@/items';
import { usePreferences } from '@/preferences';
import { iconSizes, minTouchTarget, spacing } from '@/theme';
import { Icon, PressableOpacity, Text } from '@/ui';
import { reminderLabel } from '@/wording';
import type { EventCard, OpenCard } from '../../presentation/replyTypes';

interface RelatedItemRowProps {
  card: EventCard;
  detail: string;
  onOpen?: OpenCard;
}

/** An item that belongs to the shown one, and opens in its place. */
export const RelatedItemRow = ({ card, detail, onOpen }: RelatedItemRowProps) => {
  const { colors } = usePreferences();
  const { value } = card;
  const isReminder = value.itemType === 'reminder';
  const title = isReminder && value.titleFromEvent ? reminderLabel(value.reminderOffsetMinutes) : value.title;
  return (
    <PressableOpacity
      role="button"
      aria-label={t('ask.details.viewA11y', { title })}
      aria-disabled={!onOpen}
      disabled={!onOpen}
      onPress={() => onOpen?.(card)}
      style={{
        minHeight: minTouchTarget,
        flexDirection: 'row',
        alignItems: 'center',
        gap: spacing.sm,
        paddingVertical: spacing.xs,
      }}
    >
      <Icon name={isReminder ? reminderIcon(value.alarm) : 'calendar'} size={iconSizes.md} />
      <View style={{ flex: 1, minWidth: 0 }}>
        <Text variant="itemTitle" userContent>
          {title}
        </Text>
        <Text variant="bodySmall" tone="muted">
          {detail}
        </Text>
      </View>
      <Icon name="chevron-right" size={iconSizes.sm} color={colors.muted} />
    </PressableOpacity>
  );
};
