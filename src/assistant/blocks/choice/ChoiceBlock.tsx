import { useState } from 'react';
import { View } from 'react-native';
import type { ClockFormat } from '@/core';
import type { B2ChoiceOption } from '@/data/schemas';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { spacing } from '@/theme';
import { Badge, Button, SelectionCard, Text } from '@/ui';
import { optionMessage, slotLabel } from '../../presentation/choice';
import type { BlockOf, OpenCard } from '../../presentation/replyTypes';
import { cardColors } from '../cards/cardColors';
import { cardWhen } from '../cards/cardWhen';
import { badgeText } from '../cards/resultCardTexts';
import { ConflictSummary } from '../conflicts/ConflictSummary';
import { useReplyToday } from '../ReplyToday';

function optionHeading({ slot, card, label }: B2ChoiceOption, format: ClockFormat): string {
  if (slot) return slotLabel(slot, format);
  return card && card.kind !== 'availability' ? card.value.title : label;
}

const hasBody = ({ card, detail, conflicts }: B2ChoiceOption): boolean =>
  card !== undefined || Boolean(detail) || conflicts.length > 0;

const OptionHeading = ({ option }: { option: B2ChoiceOption }) => {
  const { timeFormat } = usePreferences();
  return (
    <Text variant="itemTitle" userContent={!option.slot}>
      {optionHeading(option, timeFormat)}
    </Text>
  );
};

const inspectLabel = ({ card }: B2ChoiceOption): string =>
  card && card.kind !== 'availability'
    ? t('ask.details.viewA11y', { title: card.value.title })
    : t('ask.choice.viewDetails');

const OptionBody = ({ option }: { option: B2ChoiceOption }) => {
  const { timeFormat, dark } = usePreferences();
  const today = useReplyToday();
  const { card, detail, conflicts } = option;
  const tone = card && cardColors(card)[dark ? 'dark' : 'light'];
  return (
    <View style={{ gap: 6 }}>
      {card?.kind === 'event' && (
        <Badge label={badgeText(card)} background={tone?.background} color={tone?.text} />
      )}
      {card && (
        <Text variant="bodySmall" tone="muted">
          {cardWhen(card, timeFormat, today, true)}
        </Text>
      )}
      {detail ? (
        <Text variant="bodySmall" tone="muted">
          {detail}
        </Text>
      ) : null}
      <ConflictSummary conflicts={conflicts} />
    </View>
  );
};

interface ChoiceBlockProps {
  block: BlockOf<'choice'>;
  /** Whether the user may choose now. */
  active: boolean;
  /** The option that is on its way to the assistant. */
  sending?: string;
  onSend: (option: B2ChoiceOption) => void;
  onOpen?: OpenCard;
}

/** Times or items of which the user picks one. */
export const ChoiceBlock = ({ block, active, sending, onSend, onOpen }: ChoiceBlockProps) => {
  const { timeFormat } = usePreferences();
  const [picked, setPicked] = useState<string | null>(null);
  const chosen = block.selected ?? sending;
  const pick = block.options.find(({ id }) => id === picked);
  return (
    <View role="radiogroup" style={{ gap: spacing.xs }}>
      {block.options.map((option) => {
        const { id, card } = option;
        return (
          <View key={id} style={{ opacity: chosen && id !== chosen ? 0.4 : 1 }}>
            <SelectionCard
              selected={id === (chosen ?? picked)}
              disabled={!chosen && !active}
              readOnly={chosen !== undefined}
              label={optionMessage(option, timeFormat)}
              onInspect={card && onOpen && (() => onOpen(card))}
              inspectLabel={inspectLabel(option)}
              heading={hasBody(option) && <OptionHeading option={option} />}
              onPress={() => setPicked(id)}
            >
              {hasBody(option) ? <OptionBody option={option} /> : <OptionHeading option={option} />}
            </SelectionCard>
          </View>
        );
      })}
      {active && !chosen && (
        <View style={{ marginTop: spacing.xxs }}>
          <Button disabled={!pick} onPress={() => pick && onSend(pick)}>
            {t('ask.choice.send')}
          </Button>
        </View>
      )}
    </View>
  );
};
