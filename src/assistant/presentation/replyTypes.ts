import type { B2Block, B2Card } from '@/data/schemas';

export type CardOf<Kind extends B2Card['kind']> = Extract<B2Card, { kind: Kind }>;

/** An event or a reminder. */
export type EventCard = CardOf<'event'>;

export type BlockOf<Type extends B2Block['type']> = Extract<B2Block, { type: Type }>;

/** Opens the details of a card. */
export type OpenCard = (card: B2Card) => void;
