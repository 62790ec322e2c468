import { type RefObject, useLayoutEffect, useState } from 'react';
import type { ScrollView } from 'react-native';
import { useStore } from '@/state';
import {
  createReadingPosition,
  type ReadingInputs,
  type ReadingMemory,
  type ReadingPosition,
} from './readingPosition';

/** Where each conversation was left since the app was started. */
const places: ReadingMemory = new Map();

interface ReadingView extends Pick<ReadingPosition, 'onMetrics' | 'onListLayout' | 'onTurnLayout'> {
  /** The height of the blank space below the turns. */
  spacer: number;
}

/** Keeps a chat where it is read, by the sizes that it reports. */
export function useReadingPosition({
  scrollRef,
  turnIds,
  conversationId,
  anchorId,
  sentId,
  replyId,
  freshReplyId,
  reduced,
}: ReadingInputs & { scrollRef: RefObject<ScrollView | null> }): ReadingView {
  const [reading] = useState(() =>
    createReadingPosition((y, animated) => scrollRef.current?.scrollTo({ y, animated }), places),
  );
  useLayoutEffect(
    () => reading.follow({ turnIds, conversationId, anchorId, sentId, replyId, freshReplyId, reduced }),
    [reading, turnIds, conversationId, anchorId, sentId, replyId, freshReplyId, reduced],
  );
  const { onMetrics, onListLayout, onTurnLayout } = reading;
  return { spacer: useStore(reading), onMetrics, onListLayout, onTurnLayout };
}
