import { memo } from 'react';
import { View } from 'react-native';
import type { B2ChoiceOption, B2Proposal, B2Turn } from '@/data/schemas';
import { spacing } from '@/theme';
import { SoftPanel, Text } from '@/ui';
import { BlockBoundary } from '../blocks/BlockBoundary';
import { isSavedTurn } from '../conversation/conversationState';
import { choiceSlots } from '../presentation/choice';
import { replyLanguage } from '../presentation/wording';
import { type ReplyActions, ReplyBlock } from './ReplyBlock';
import type { ReadingPosition } from './reading/readingPosition';
import { SpokenText } from './SpokenText';

interface UserTurnProps {
  turn: B2Turn;
  onLayout: ReadingPosition['onTurnLayout'];
}

/** What the user said. */
export const UserTurn = memo(({ turn, onLayout }: UserTurnProps) => (
  <SoftPanel
    onLayout={({ nativeEvent }) => onLayout(turn.id, nativeEvent.layout.height)}
    style={{
      alignSelf: 'flex-end',
      maxWidth: '92%',
      paddingVertical: spacing.sm,
      paddingHorizontal: spacing.md,
    }}
  >
    <Text variant="body" userContent>
      {turn.text}
    </Text>
  </SoftPanel>
));

interface AssistantTurnProps extends UserTurnProps {
  proposal: B2Proposal | null;
  actions: ReplyActions;
  /** The user may answer its question. */
  active: boolean;
  locked: boolean;
  /** The chosen answer, if it was given on this screen. */
  sending?: string;
  onChoose: (turnId: string, option: B2ChoiceOption) => void;
}

/** A reply, block by block. */
export const AssistantTurn = memo(({ turn, onLayout, onChoose, ...shared }: AssistantTurnProps) => {
  const { id, text, blocks } = turn;
  const said = blocks.flatMap((block) => (block.type === 'text' ? block.text : []));
  const common = {
    ...shared,
    slots: choiceSlots(blocks, shared.sending),
    language: replyLanguage(said.join(' ')),
    saved: isSavedTurn(id),
    onChoose: (option: B2ChoiceOption) => onChoose(id, option),
  };
  return (
    <View onLayout={({ nativeEvent }) => onLayout(id, nativeEvent.layout.height)} style={{ gap: spacing.sm }}>
      {blocks.length === 0 && <SpokenText text={text} />}
      {[...blocks.entries()].map(([place, block]) => (
        <BlockBoundary key={place}>
          <ReplyBlock block={block} {...common} />
        </BlockBoundary>
      ))}
    </View>
  );
});
