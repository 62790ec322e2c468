import type { B2Conversation } from '@/data/schemas';
import { type ItemDraft, itemSchema } from '../tasks';

/** What the last reply has proposed, or the last one of it: a time alone in the next message is meant for that. */
export function latestProposal({ turns, proposal }: B2Conversation): ItemDraft | undefined {
  const rows = turns.at(-1)?.blocks.flatMap((block) => (block.type === 'changes' ? block.rows : [])) ?? [];
  const ids = new Set(rows.map(({ id }) => id));
  const changes = proposal?.changes.filter(({ id, afterEvent }) => afterEvent && ids.has(id)) ?? [];
  const event = changes.at(-1)?.afterEvent;
  if (!event) return undefined;
  const {
    itemType: item,
    title,
    date,
    startMinute,
    duration,
    allDay: isAllDay,
    repeat,
    alarm: isAlarm,
  } = event;
  const isRepeated = repeat.frequency !== 'none';
  return itemSchema.safeParse({
    item,
    title,
    date,
    startMinute,
    duration,
    isAllDay,
    isAlarm,
    ...(isRepeated && { repeat }),
  }).data;
}
