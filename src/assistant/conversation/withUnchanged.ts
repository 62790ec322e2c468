import type { B2Conversation } from '@/data/schemas';

const texts = new WeakMap<object, string>();

/** Turns and proposals are never altered, so their texts are made once. */
function textOf(record: object): string {
  const known = texts.get(record);
  if (known !== undefined) return known;
  const text = JSON.stringify(record);
  texts.set(record, text);
  return text;
}

/** The conversation as JSON. A long one takes its time, so the texts serve the comparison too. */
export const conversationText = ({ turns, ...rest }: B2Conversation): string =>
  `${JSON.stringify(rest).slice(0, -1)},"turns":[${turns.map(textOf).join()}]}`;

const kept = <T extends object>(before: T | null | undefined, next: T): T =>
  before && textOf(before) === textOf(next) ? before : next;

/** A new conversation with all that did not change taken from the one before: only new turns are drawn then. */
export function withUnchanged(before: B2Conversation | null, next: B2Conversation): B2Conversation {
  if (!before) return next;
  const turns = new Map(before.turns.map((turn) => [turn.id, turn]));
  return {
    ...next,
    turns: next.turns.map((turn) => kept(turns.get(turn.id), turn)),
    proposal: next.proposal && kept(before.proposal, next.proposal),
  };
}
