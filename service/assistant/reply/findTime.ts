import { randomUUID } from 'node:crypto';
import { formatMinute } from '@/core';
import type { B2ChoiceOption, B2Message, B2Slot } from '@/data/schemas';
import { t } from '@/i18n';
import type { StoredConversation } from '../conversation/conversations';
import { type ItemDraft, type Task, type TaskOf, taskSchema } from '../tasks';
import { answerCreate } from './createItem';
import { freeDays } from './freeTime';
import { dayName, rangeName } from './itemBlocks';
import type { ReplyPart, Situation } from './situation';

const HOUR = 60;
const HALF_HOUR = 30;
const MOST_OPTIONS = 3;

const roundUp = (minute: number): number => Math.ceil(minute / HALF_HOUR) * HALF_HOUR;

/** Some times that differ: first one in each free stretch, then later ones in the same. */
function suggestSlots(task: TaskOf<'findTime'>, duration: number, situation: Situation): B2Slot[] {
  const windows = freeDays(task, duration, situation).flatMap(({ date, windows }) =>
    windows.flatMap(({ start, end }) => {
      const first = roundUp(start);
      const count = Math.floor((end - first - duration) / Math.max(HOUR, duration)) + 1;
      return count > 0 ? [{ date, first, count }] : [];
    }),
  );
  const slots = windows.flatMap(({ date, first, count }) =>
    Array.from({ length: Math.min(count, MOST_OPTIONS) }, (_, round) => {
      const start = first + round * Math.max(HOUR, duration);
      return { round, slot: { date, start, end: start + duration, timeZone: situation.zone } };
    }),
  );
  return slots
    .sort((a, b) => a.round - b.round)
    .slice(0, MOST_OPTIONS)
    .map(({ slot }) => slot)
    .sort((a, b) => a.date.localeCompare(b.date) || a.start - b.start);
}

const scheduled = (draft: ItemDraft, { date, start, end }: B2Slot): ItemDraft => ({
  ...draft,
  date,
  startMinute: start,
  duration: end - start,
});

/** Offers times for something. What was chosen is then proposed like any other change. */
export function answerFindTime(task: TaskOf<'findTime'>, situation: Situation): ReplyPart {
  const { draft, from, to } = task;
  const slots = suggestSlots(task, draft.duration ?? HOUR, situation);
  const [slot] = slots;
  if (!slot) return { text: `${rangeName(from, to, situation)}没有合适的空档，换一天试试？` };
  if (slots.length === 1) return answerCreate(scheduled(draft, slot), situation);
  const options = slots.map((slot, index): B2ChoiceOption => {
    const date = dayName(slot.date, situation);
    const label = t('ai.choice.time', { date, start: formatMinute(slot.start), end: formatMinute(slot.end) });
    return { id: String(index + 1), label, slot, conflicts: [] };
  });
  const id = randomUUID();
  return {
    text: `“${draft.title}”可以安排在这些时间，请选择。`,
    blocks: [{ type: 'choice', id, options }],
    offers: { [id]: draft },
  };
}

const gone: Task = { kind: 'say', text: '这个选项已失效，请重新告诉我要安排什么。' };

/** What the answer to a choice asks for, and the conversation with that option marked; nothing for any other message. */
export function takeChoice(
  stored: StoredConversation,
  { choice }: B2Message,
): { stored: StoredConversation; tasks: Task[] } | undefined {
  if (!choice) return undefined;
  const { conversation, offers } = stored;
  const turn = conversation.turns.find(({ id }) => id === choice.turnId);
  const block = turn?.blocks.flatMap((other) => (other.type === 'choice' ? other : []))[0];
  const slot = block?.options.find(({ id }) => id === choice.optionId)?.slot;
  const { data: draft } = taskSchema.safeParse({ kind: 'create', ...Object(offers[block?.id ?? '']) });
  if (!block || !slot || draft?.kind !== 'create') return { stored, tasks: [gone] };
  const turns = conversation.turns.map((other) => ({
    ...other,
    blocks: other.blocks.map((each) => (each === block ? { ...block, selected: choice.optionId } : each)),
  }));
  return {
    stored: { conversation: { ...conversation, turns }, offers },
    tasks: [{ kind: 'create', ...scheduled(draft, slot) }],
  };
}
