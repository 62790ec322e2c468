import { addDays, DAY_MINUTES } from '@/core';
import type { B2Card } from '@/data/schemas';

/** Tells the cards of a list apart. */
export function cardKey(card: B2Card): string {
  if (card.kind === 'event') return `${card.occurrenceKey} ${card.value.id}`;
  return card.kind === 'day' ? card.value.id : card.date;
}

/** The date on which the event of a linked reminder begins. */
const parentDate = ({ parent, actualDate, value }: Extract<B2Card, { kind: 'event' }>): string =>
  parent?.actualDate ??
  addDays(actualDate, Math.floor((value.startMinute + (value.reminderOffsetMinutes ?? 0)) / DAY_MINUTES));

/** The cards to show: a reminder is folded away by the card of its event. */
export function presentationCards(cards: readonly B2Card[]): B2Card[] {
  const events = new Set(
    cards.flatMap((card) => (card.kind === 'event' ? `${card.actualDate} ${card.value.id}` : [])),
  );
  return cards.filter(
    (card) =>
      card.kind !== 'event' ||
      !card.value.linkedEventId ||
      !events.has(`${parentDate(card)} ${card.value.linkedEventId}`),
  );
}
