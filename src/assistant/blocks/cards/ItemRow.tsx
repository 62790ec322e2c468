import { View } from 'react-native';
import type { B2Card } from '@/data/schemas';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { minTouchTarget, spacing } from '@/theme';
import { Icon, PressableOpacity, Text } from '@/ui';
import { useReplyToday } from '../ReplyToday';
import { ColorDot } from './ColorDot';
import { cardWhen } from './cardWhen';

interface ItemRowProps {
  card: B2Card;
  onOpen: () => void;
}

/** An item or a count day that opens its details. */
export const ItemRow = ({ card, onOpen }: ItemRowProps) => {
  const { colors, timeFormat } = usePreferences();
  const today = useReplyToday();
  if (card.kind === 'availability') return null;
  const { title } = card.value;
  return (
    <PressableOpacity
      role="button"
      aria-label={t('ask.details.viewA11y', { title })}
      onPress={onOpen}
      style={{
        minHeight: minTouchTarget,
        flexDirection: 'row',
        alignItems: 'center',
        gap: spacing.sm,
        paddingVertical: 10,
      }}
    >
      <ColorDot card={card} />
      <View style={{ flex: 1, minWidth: 0, gap: 2 }}>
        <Text variant="itemTitle" userContent>
          {title}
        </Text>
        <Text variant="bodySmall" tone="muted">
          {cardWhen(card, timeFormat, today)}
        </Text>
      </View>
      <Icon name="chevron-right" size={16} color={colors.muted} />
    </PressableOpacity>
  );
};
