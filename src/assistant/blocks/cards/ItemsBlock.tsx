import { useState } from 'react';
import { View } from 'react-native';
import type { B2Card } from '@/data/schemas';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { SectionLabel } from '@/ui';
import { presentationCards } from '../../presentation/cardWording';
import { ReplyCard, useTopLine } from '../ReplyCard';
import type { BlockOf, OpenCard } from '../replyTypes';
import { ShowAllControl } from '../ShowAllControl';
import { cardKey } from './cardKey';
import { ItemRow } from './ItemRow';
import { ResultCard } from './ResultCard';

const SHOWN_AT_FIRST = 8;

const kindOf = (card: B2Card): string => (card.kind === 'event' ? card.value.itemType : card.kind);

/** What all cards are, or "other" for a mixed list. */
function listKind(cards: readonly B2Card[]): string {
  const [kind = 'other', ...others] = new Set(cards.map(kindOf));
  return others.length > 0 ? 'other' : kind;
}

interface ItemsBlockProps {
  block: BlockOf<'items'>;
  onOpen: OpenCard;
}

/** The items that the assistant found: one as a card, several as a list. */
export const ItemsBlock = ({ block, onOpen }: ItemsBlockProps) => {
  const [showsAll, setShowsAll] = useState(false);
  const topLine = useTopLine();
  const cards = presentationCards(block.cards);
  const [only, ...others] = cards;
  if (only && others.length === 0) return <ResultCard card={only} onOpen={() => onOpen(only)} />;
  const count = cards.length;
  return (
    <ReplyCard style={{ paddingVertical: spacing.xs }}>
      <View style={{ paddingTop: spacing.xs, paddingBottom: spacing.xxs }}>
        <SectionLabel>{t('ask.items.count', { kind: listKind(cards), count })}</SectionLabel>
      </View>
      {cards.slice(0, showsAll ? count : SHOWN_AT_FIRST).map((card, index) => (
        <View key={cardKey(card)} style={index > 0 && topLine}>
          <ItemRow card={card} onOpen={() => onOpen(card)} />
        </View>
      ))}
      {!showsAll && count > SHOWN_AT_FIRST && (
        <ShowAllControl label={t('ask.list.showAllCount', { count })} onPress={() => setShowsAll(true)} />
      )}
    </ReplyCard>
  );
};
