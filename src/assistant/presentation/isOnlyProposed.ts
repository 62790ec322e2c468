import type { B2Card, B2Turn } from '@/data/schemas';

/** Whether a card shows what the assistant has proposed and nobody has saved, so that the schedule can't have it. */
export const isOnlyProposed = (card: B2Card, turns: readonly B2Turn[]): boolean =>
  card.kind === 'event' &&
  turns
    .flatMap(({ blocks }) => blocks)
    .flatMap((block) => (block.type === 'agenda' && block.pending) || [])
    .flatMap(({ card: proposed, state }) =>
      proposed?.kind === 'event' && state !== 'saved' ? [proposed.value, ...proposed.linkedReminders] : [],
    )
    .some(({ id }) => id === card.value.id);
