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

/**
 * How much of a long chat is drawn: first a screenful from where it was left, or its end. The later turns follow bit by
 * bit, then the earlier ones, which come in together.
 */
function useDrawnTurns(turns: readonly B2Turn[], leftAt: string | undefined, isAtRest: boolean) {
  const [firstId] = useState(() => {
    const end = turns.length - AT_ONCE;
    const left = turns.findIndex(({ id }) => id === leftAt);
    return end > AT_ONCE ? turns[left < 0 ? end : Math.min(left, end)]?.id : undefined;
  });
  // A full chat loses its oldest turns.
  const split = Math.max(
    0,
    turns.findIndex(({ id }) => id === firstId),
  );
  const [to, setTo] = useState(split + AT_ONCE < turns.length && firstId ? split + AT_ONCE : Infinity);
  const [from, setFrom] = useState(split);
  const [haveComeIn, setComeIn] = useState(false);
  const hasLater = to < turns.length;
  // What the user sends stands at the end.
  if (hasLater && !isAtRest) setTo(Infinity);
  /** Once the last ones have reported their heights. */
  const goOn = () =>
    void requestAnimationFrame(() => {
      if (hasLater) startTransition(() => setTo(to + AT_ONCE < turns.length ? to + AT_ONCE : Infinity));
      else if (from > 0) startTransition(() => setFrom(Math.max(0, from - AT_ONCE)));
      else setComeIn(true);
    });
  return { split, from, to, hasLater, areIn: haveComeIn || split === 0, goOn };
}

interface ChatLogProps extends Omit<ChatTurnsProps, 'onLayout'> {
  state: ConversationState;
  reading: ReadingPosition;
}

/** All that was said, and below it whatever goes on. */
export const ChatLog = ({ turns, state, reading, children, ...shared }: PropsWithChildren<ChatLogProps>) => {
  const { conversation, pending, phase, completedId } = state;
  const replyId = lastTurnId(turns, 'assistant');
  const { split, from, to, hasLater, areIn, goOn } = useDrawnTurns(
    turns,
    reading.leftAt(conversation?.id, replyId),
    phase === 'idle',
  );
  const space = useStore(reading);
  const reduced = useSystemReducedMotion();
  const turnIds = turns.slice(areIn ? 0 : split, to).map(({ id }) => id);

  useLayoutEffect(() => {
    reading.follow({
      turnIds,
      hasEarlier: !areIn,
      hasLater,
      conversationId: conversation?.id,
      anchorId: lastTurnId(turns, 'user'),
      sentId: phase === 'sending' ? pending?.id : undefined,
      replyId,
      freshReplyId: completedId,
      reduced,
    });
  }, [
    reading,
    turnIds,
    areIn,
    hasLater,
    conversation?.id,
    turns,
    replyId,
    phase,
    pending?.id,
    completedId,
    reduced,
  ]);

  return (
    <>
      <View
        onLayout={({ nativeEvent: { layout } }) => {
          reading.onListLayout(layout.y, layout.height);
          if (hasLater) goOn();
        }}
        style={{ gap: TURN_GAP }}
      >
        {split > 0 && !hasLater && (
          <View onLayout={areIn ? undefined : goOn} style={[{ gap: TURN_GAP }, !areIn && outOfSight]}>
            <ChatTurns turns={turns.slice(from, split)} onLayout={reading.onTurnLayout} {...shared} />
          </View>
        )}
        <ChatTurns turns={turns.slice(split, to)} onLayout={reading.onTurnLayout} {...shared} />
        {children}
      </View>
      <View style={{ height: space }} />
    </>
  );
};
