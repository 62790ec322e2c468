import { type RefObject, useState } from 'react';
import type { ScrollView } from 'react-native';
import { createReadingPosition, type ReadingMemory, type ReadingPosition } from './readingPosition';

/** Where each conversation was left since the app was started. */
const places: ReadingMemory = new Map();

/** Keeps the chat in a scroll view where it is read. */
export function useReadingPosition(scrollRef: RefObject<ScrollView | null>): ReadingPosition {
  const [reading] = useState(() =>
    createReadingPosition((y, animated) => scrollRef.current?.scrollTo({ y, animated }), places),
  );
  return reading;
}
