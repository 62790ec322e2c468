import { z } from 'zod';
import type { B2Message, B2Turn } from '@/data/schemas';
import type { Offers } from '../conversation/conversations';

/** Under this name is kept which customer the chat is about, and with which message it has turned to them. */
export const SUBJECT = 'subject';
const subjectSchema = z.object({ customerId: z.string(), since: z.string() });

/** Whom a message is about who was chosen for it, and since which message. */
export function subjectOf({ customerId, requestId }: B2Message, offers: Offers) {
  if (!customerId) return undefined;
  const known = subjectSchema.safeParse(offers[SUBJECT]).data;
  return known?.customerId === customerId ? known : { customerId, since: requestId };
}

/** What was said since then: "改到周六", on the page of a customer, means nobody of whom the chat was before. */
export function turnsOnSubject(turns: readonly B2Turn[], message: B2Message, offers: Offers): B2Turn[] {
  const since = subjectOf(message, offers)?.since;
  if (since === message.requestId) return [];
  return turns.slice(
    Math.max(
      0,
      turns.findIndex(({ id }) => id === since),
    ),
  );
}
