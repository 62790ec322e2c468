import { randomUUID } from 'node:crypto';
import { ASSISTANT_MEMORY_LIMITS, type B2MemoryEntry } from '@/data/schemas';
import { t } from '@/i18n';
import { addMemory, deleteMemory, hasRoom, memoryEntry, readMemory } from '../memory/memories';
import type { TaskOf } from '../tasks';
import type { ReplyPart, Situation } from './situation';

const withEntry = (text: string, entry: B2MemoryEntry, intro = false): ReplyPart => ({
  text,
  blocks: [{ type: 'memory', entries: [entry], ...(intro && { intro }) }],
});

/** Keeps a note at once: the reply shows it and offers to take it back. */
export function answerRemember({ text }: TaskOf<'remember'>, situation: Situation): ReplyPart {
  const { itemCharacters } = ASSISTANT_MEMORY_LIMITS;
  if (text.length > itemCharacters) return { text: `一条记忆最多 ${itemCharacters} 个字，请分开告诉我。` };
  const memory = readMemory(situation);
  if (memory.items.some((item) => item.text === text)) return { text: `这一条已经记住了：${text}` };
  const reason = !memory.enabled ? 'off' : hasRoom(memory, text) ? undefined : 'full';
  if (reason) {
    const entry = { id: randomUUID(), text, reason, state: 'done', undoable: false } as const;
    return withEntry(t(`ask.memory.reason.${reason}`), { ...entry, action: 'not_remembered' });
  }
  const id = addMemory(situation, text);
  return withEntry(`已记住：${text}`, memoryEntry('remembered', { id, text }), memory.items.length === 0);
}

/** Forgets the one note that is meant; of several the user has to say which. */
export function answerForget({ text }: TaskOf<'forget'>, situation: Situation): ReplyPart {
  const { items } = readMemory(situation);
  const same = items.filter((item) => item.text === text);
  const fitting =
    same.length > 0 ? same : items.filter((item) => item.text.includes(text) || text.includes(item.text));
  const [item] = fitting;
  if (!item) return { text: `记忆中没有“${text}”。` };
  if (fitting.length > 1) {
    return {
      text: `有 ${fitting.length} 条记忆符合，请说出完整的内容：\n${fitting.map((each) => each.text).join('\n')}`,
    };
  }
  deleteMemory(situation, item.id);
  return withEntry(`已忘记：${item.text}`, memoryEntry('forgot', item));
}

export function answerRecall(situation: Situation): ReplyPart {
  const { items } = readMemory(situation);
  return {
    text:
      items.length > 0
        ? `我记住了这些：\n${items.map(({ text }) => text).join('\n')}`
        : t('assistant.memory.empty'),
  };
}
