import { z } from 'zod';
import { type B2Message, type B2Turn, messageText } from '@/data/schemas';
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

/** Whether a turn shows what is booked with a customer, and nothing else. */
function isAllTheirs(turn: B2Turn | undefined, customerId: string): boolean {
  const shown = (turn?.blocks ?? []).flatMap((block) => {
    if (block.type === 'changes') return block.rows.map(({ event }) => event?.customerId);
    if (block.type !== 'items') return [];
    return block.cards.map((card) => (card.kind === 'event' ? card.value.customerId : undefined));
  });
  return shown.length > 0 && shown.every((id) => id === customerId);
}

/** "不对，是后天" can only be about what was just planned. */
const CORRECTS = /^(?:不对|不是|[说写]?错了)/;

/**
 * What was said since then: "改到周六", on the page of a customer, means nobody of whom the chat was before. But what was planned
 * with them just before it is still meant.
 */
export function turnsOnSubject(turns: readonly B2Turn[], message: B2Message, offers: Offers): B2Turn[] {
  const subject = subjectOf(message, offers);
  if (!subject) return [...turns];
  const { customerId, since } = subject;
  const isFirst = since === message.requestId;
  const start = isFirst ? turns.length : Math.max(0, turns.map(({ id }) => id).indexOf(since));
  const isCorrected = isFirst && CORRECTS.test(messageText(message));
  if (!isCorrected && !isAllTheirs(turns[start - 1], customerId)) return turns.slice(start);
  const before = turns.slice(0, start).map(({ role }) => role);
  return turns.slice(Math.max(0, before.lastIndexOf('user')));
}
