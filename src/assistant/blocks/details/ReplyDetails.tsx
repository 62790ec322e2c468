import { View } from 'react-native';
import type { B2Card } from '@/data/schemas';
import { t } from '@/i18n';
import { DetailHeading, DetailNote, DetailRow, LocationDetailRow, reminderIcon } from '@/items';
import { usePreferences } from '@/preferences';
import { reminderColors, spacing } from '@/theme';
import { FieldLabel } from '@/ui';
import { eventStartSummary, reminderLabel, repetitionDetails } from '@/wording';
import type { EventCard, OpenCard } from '../../presentation/replyTypes';
import { dotJoin } from '../../presentation/wording';
import { categoryColor } from '../cards/cardColors';
import { cardPresentation } from '../cards/cardWhen';
import { ruleText } from '../cards/resultCardTexts';
import { DayDetails } from './DayDetails';
import { RelatedItemRow } from './RelatedItemRow';
import { parentCard, reminderCards } from './relatedCards';
import { SeriesDetails } from './SeriesDetails';

interface ReplyDetailsProps {
  card: B2Card;
  /** Shows a related item in place of this one. */
  onOpen?: OpenCard;
}

/** All that a reply tells of one item. */
export const ReplyDetails = ({ card, onOpen }: ReplyDetailsProps) => {
  if (card.kind === 'availability') return null;
  return card.kind === 'day' ? <DayDetails day={card.value} /> : <ItemDetails card={card} onOpen={onOpen} />;
};

const deliveryText = (alarm: boolean | undefined): string =>
  t(alarm ? 'ask.details.alarm' : 'ask.details.notification');

function badgeText({ value, category }: EventCard): string {
  if (value.itemType === 'event') {
    return t('ask.details.eventCategory', { category: category?.name ?? t('ask.uncategorized') });
  }
  return t(value.linkedEventId ? 'ask.details.linkedReminder' : 'common.reminder');
}

const ItemDetails = ({ card, onOpen }: { card: EventCard; onOpen?: OpenCard }) => {
  const { zone, timeFormat, dark } = usePreferences();
  const { value, category, series } = card;
  const isReminder = value.itemType === 'reminder';
  const tone = (isReminder ? reminderColors : categoryColor(category))[dark ? 'dark' : 'light'];
  return (
    <View>
      <DetailHeading
        label={badgeText(card)}
        title={value.title}
        tone={tone}
        when={cardPresentation(card, zone, timeFormat)}
      />
      <RepeatRow card={card} />
      {value.location !== '' && <LocationDetailRow location={value.location} />}
      {series && (
        <SeriesDetails rule={ruleText({ value: card.parent?.value ?? value }, timeFormat)} series={series} />
      )}
      <ParentEvent card={card} onOpen={onOpen} />
      <Reminders card={card} onOpen={onOpen} />
      <DetailNote note={value.note} />
    </View>
  );
};

/** How a reminder arrives and how often; of an event only how it repeats, where its series doesn't tell. */
const RepeatRow = ({ card }: { card: EventCard }) => {
  const { timeFormat } = usePreferences();
  const { value, series } = card;
  const source = card.parent?.value ?? value;
  const repeats = source.repeat.frequency !== 'none';
  if (value.itemType === 'reminder') {
    return (
      <DetailRow
        icon={reminderIcon(value.alarm)}
        title={deliveryText(value.alarm)}
        value={repeats ? ruleText({ value: source }, timeFormat) : undefined}
      />
    );
  }
  if (!repeats || series) return null;
  const { title, ending } = repetitionDetails(source, timeFormat);
  return <DetailRow icon="repeat" title={title} value={ending} />;
};

const ParentEvent = ({ card, onOpen }: { card: EventCard; onOpen?: OpenCard }) => {
  const { zone, timeFormat } = usePreferences();
  const parent = parentCard(card);
  if (!parent) return null;
  const start = eventStartSummary(cardPresentation(parent, zone, timeFormat), timeFormat);
  return (
    <View style={{ marginBottom: spacing.lg }}>
      <FieldLabel>{t('ask.details.forThisEvent')}</FieldLabel>
      <RelatedItemRow
        card={parent}
        detail={dotJoin([start, reminderLabel(card.value.reminderOffsetMinutes)])}
        onOpen={onOpen}
      />
    </View>
  );
};

const Reminders = ({ card, onOpen }: { card: EventCard; onOpen?: OpenCard }) => {
  const { zone, timeFormat } = usePreferences();
  const reminders = reminderCards(card, zone);
  if (reminders.length === 0) return null;
  return (
    <View style={{ marginBottom: spacing.lg }}>
      <FieldLabel>{t('ask.details.reminders')}</FieldLabel>
      {reminders.map((reminder) => (
        <RelatedItemRow
          key={reminder.reference.id}
          card={reminder}
          detail={dotJoin([
            cardPresentation(reminder, zone, timeFormat).summary,
            deliveryText(reminder.value.alarm),
          ])}
          onOpen={onOpen}
        />
      ))}
    </View>
  );
};
