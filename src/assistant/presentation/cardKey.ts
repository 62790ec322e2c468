import type { B2Card } from '@/data/schemas';

/** Tells the cards of a list apart. */
export function cardKey(card: B2Card): string {
  if (card.kind === 'event') return `${card.occurrenceKey} ${card.value.id}`;
  return card.kind === 'day' ? card.value.id : card.date;
}
