import { View } from 'react-native';
import type { B2Card } from '@/data/schemas';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { iconSizes, radii, spacing } from '@/theme';
import { Badge, Icon, PRESSED_CARD_OPACITY, PressableOpacity, Text } from '@/ui';
import { reminderCount } from '../../presentation/cardWording';
import type { CardOf, EventCard } from '../../presentation/replyTypes';
import { useReplyCard } from '../ReplyCard';
import { useReplyToday } from '../ReplyToday';
import { categoryColor, ownColor } from './cardColors';
import {
  badgeText,
  dayText,
  freeWindowsText,
  placementZone,
  ruleText,
  shownItem,
  spokenCard,
  whenText,
} from './resultCardTexts';
import { SeriesProgress } from './SeriesProgress';

const Title = ({ text, userContent = false }: { text: string; userContent?: boolean }) => (
  <Text variant="heading" userContent={userContent}>
    {text}
  </Text>
);

const FreeBody = ({ card }: { card: CardOf<'availability'> }) => {
  const { timeFormat } = usePreferences();
  return (
    <>
      <Title text={card.date} />
      <Text variant="body">{freeWindowsText(card, timeFormat)}</Text>
    </>
  );
};

const DayBody = ({ card }: { card: CardOf<'day'> }) => (
  <>
    <Title text={card.value.title} userContent />
    <Text variant="body">{dayText(card, useReplyToday())}</Text>
  </>
);

const ItemBody = ({ card }: { card: EventCard }) => {
  const { zone, timeFormat, dark } = usePreferences();
  const item = shownItem(card);
  const { value, category, linkedReminders } = item;
  const placement = placementZone(item, zone);
  const alarms = linkedReminders.filter(({ alarm }) => alarm).length;
  const isEvent = value.itemType === 'event';
  return (
    <>
      <Title text={value.title} userContent />
      <Text variant="body">{whenText(item, zone, timeFormat)}</Text>
      {placement && (
        <Text variant="bodySmall" tone="muted">
          {placement}
        </Text>
      )}
      {isEvent && value.location !== '' && (
        <Text variant="bodySmall" tone="muted" userContent>
          {value.location}
        </Text>
      )}
      {isEvent && linkedReminders.length > 0 && (
        <View style={{ flexDirection: 'row', alignItems: 'center', gap: 6 }}>
          <Icon name="bell" size={14} />
          <Text variant="bodySmall">{reminderCount(linkedReminders.length, alarms)}</Text>
        </View>
      )}
      {card.series && (
        <SeriesProgress
          progress={card.series}
          rule={ruleText(card, timeFormat)}
          color={(ownColor(value, category) ?? categoryColor(category))[dark ? 'dark' : 'light'].edge}
        />
      )}
    </>
  );
};

/** The one item that a reply is about. */
export const ResultCard = ({ card, onOpen }: { card: B2Card; onOpen: () => void }) => {
  const { colors, dark } = usePreferences();
  const frame = useReplyCard();
  const palette = dark ? 'dark' : 'light';
  const shown = card.kind === 'event' ? shownItem(card) : card;
  const tone =
    shown.kind === 'event' && shown.value.itemType === 'event' && shown.category
      ? categoryColor(shown.category)[palette]
      : { background: colors.accentSoft, text: colors.ink };
  const own = shown.kind === 'event' ? ownColor(shown.value, shown.category) : null;
  return (
    <PressableOpacity
      role="button"
      aria-label={spokenCard(card)}
      onPress={onOpen}
      pressedOpacity={PRESSED_CARD_OPACITY}
      style={{ ...frame, gap: spacing.xxs }}
    >
      <View
        style={{ flexDirection: 'row', alignItems: 'center', gap: spacing.xs, marginBottom: spacing.xxs }}
      >
        <Badge label={badgeText(shown)} background={tone.background} color={tone.text} />
        <View style={{ flexGrow: 1 }} />
        {own && (
          <View
            role="img"
            aria-label={t('ask.card.itemColor')}
            style={{ width: 8, height: 8, borderRadius: radii.pill, backgroundColor: own[palette].edge }}
          />
        )}
        <Icon name="chevron-right" size={iconSizes.sm} color={colors.muted} />
      </View>
      {card.kind === 'availability' && <FreeBody card={card} />}
      {card.kind === 'day' && <DayBody card={card} />}
      {card.kind === 'event' && <ItemBody card={card} />}
    </PressableOpacity>
  );
};
