import type { LaidOutOccurrence } from '@/core';

/** A cluster of events that would need more than two columns. */
export interface OverlapCard {
  items: LaidOutOccurrence[];
  start: number;
  end: number;
}

export const MOST_COLUMNS = 2;

/** The cards in place of clusters too crowded to stand side by side. */
export function overlapCards(events: readonly LaidOutOccurrence[]): OverlapCard[] {
  const cards: OverlapCard[] = [];
  for (const event of events) {
    if (event.columns <= MOST_COLUMNS) continue;
    const start = event.displayStartMinute;
    const end = start + event.displayDuration;
    const card = cards.at(-1);
    if (!card || start >= card.end) {
      cards.push({ items: [event], start, end });
      continue;
    }
    card.items.push(event);
    card.end = Math.max(card.end, end);
  }
  return cards;
}
