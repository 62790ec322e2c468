import { type PropsWithChildren, startTransition, useLayoutEffect, useState } from 'react';
import { View, type ViewStyle } from 'react-native';
import type { B2Turn } from '@/data/schemas';
import { useStore } from '@/state';
import { useSystemReducedMotion } from '@/ui';
import { type ConversationState, lastTurnId } from '../conversation/conversationState';
import { ChatTurns, type ChatTurnsProps } from './ChatTurns';
import { type ReadingPosition, TURN_GAP } from './reading/readingPosition';

/** Drawn at once: more than a screen holds, and little enough for a slow phone. */
const AT_ONCE = 8;

/** Above the top, where nobody can scroll to, but with real heights. */
const outOfSight: ViewStyle = { position: 'absolute', bottom: '100%', left: 0, right: 0 };

/** How much of a long chat is drawn: first its end, then the earlier turns bit by bit, which come in together. */
function useEarlierTurns(turns: readonly B2Turn[]) {
  const [firstId] = useState(turns.length > 2 * AT_ONCE ? turns.at(-AT_ONCE)?.id : undefined);
  // A full chat loses its oldest turns.
  const split = Math.max(
    0,
    turns.findIndex(({ id }) => id === firstId),
  );
  const [from, setFrom] = useState(split);
  const [haveComeIn, setComeIn] = useState(false);
  /** Once the last ones have reported their heights. */
  const goOn = () =>
    void requestAnimationFrame(() => {
      if (from > 0) startTransition(() => setFrom(Math.max(0, from - AT_ONCE)));
      else setComeIn(true);
    });
  return { split, from, areIn: haveComeIn || split === 0, goOn };
}

interface ChatLogProps extends Omit<ChatTurnsProps, 'onLayout'> {
  state: ConversationState;
  reading: ReadingPosition;
}

/** All that was said, and below it whatever goes on. */
export const ChatLog = ({ turns, state, reading, children, ...shared }: PropsWithChildren<ChatLogProps>) => {
  const { split, from, areIn, goOn } = useEarlierTurns(turns);
  const space = useStore(reading);
  const reduced = useSystemReducedMotion();
  const { conversation, pending, phase, completedId } = state;
  const turnIds = turns.slice(areIn ? 0 : split).map(({ id }) => id);

  useLayoutEffect(() => {
    reading.follow({
      turnIds,
      hasEarlier: !areIn,
      conversationId: conversation?.id,
      anchorId: lastTurnId(turns, 'user'),
      sentId: phase === 'sending' ? pending?.id : undefined,
      replyId: lastTurnId(turns, 'assistant'),
      freshReplyId: completedId,
      reduced,
    });
  }, [reading, turnIds, areIn, conversation?.id, turns, phase, pending?.id, completedId, reduced]);

  return (
    <>
      <View
        onLayout={({ nativeEvent: { layout } }) => reading.onListLayout(layout.y, layout.height)}
        style={{ gap: TURN_GAP }}
      >
        {split > 0 && (
          <View onLayout={areIn ? undefined : goOn} style={[{ gap: TURN_GAP }, !areIn && outOfSight]}>
            <ChatTurns turns={turns.slice(from, split)} onLayout={reading.onTurnLayout} {...shared} />
          </View>
        )}
        <ChatTurns turns={turns.slice(split)} onLayout={reading.onTurnLayout} {...shared} />
        {children}
      </View>
      <View style={{ height: space }} />
    </>
  );
};
