import { View } from 'react-native';
import type { B2Card } from '@/data/schemas';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { SectionLabel } from '@/ui';
import { cardKey, presentationCards } from '@/wording';
import type { BlockOf, OpenCard } from '../../presentation/replyTypes';
import { ReplyCard, useTopLine } from '../ReplyCard';
import { ShowAllControl } from '../ShowAllControl';
import { useShortList } from '../useShortList';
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
  const topLine = useTopLine();
  const cards = presentationCards(block.cards);
  const { shown, hidden, showAll } = useShortList(cards, SHOWN_AT_FIRST);
  const [only, ...others] = cards;
  if (only && others.length === 0) return <ResultCard card={only} onOpen={() => onOpen(only)} />;
  const count = cards.length;
  return (
    <ReplyCard style={{ paddingVertical: spacing.xs }}>
      <View style={{ paddingTop: spacing.xs, paddingBottom: spacing.xxs }}>
        <SectionLabel>{t('ask.items.count', { kind: listKind(cards), count })}</SectionLabel>
      </View>
      {shown.map((card, index) => (
        <View key={cardKey(card)} style={index > 0 && topLine}>
          <ItemRow card={card} onOpen={() => onOpen(card)} />
        </View>
      ))}
      {hidden > 0 && <ShowAllControl label={t('ask.list.showAllCount', { count })} onPress={showAll} />}
    </ReplyCard>
  );
};
