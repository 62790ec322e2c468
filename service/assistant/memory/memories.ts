import { randomUUID } from 'node:crypto';
import {
  ASSISTANT_MEMORY_LIMITS,
  type AssistantMemoryItem,
  type AssistantMemoryState,
  assistantMemoryStateSchema,
  type B2MemoryEntry,
} from '@/data/schemas';
import type { AssistantContext } from '../assistantContext';

export function readMemory({ database, userId }: AssistantContext): AssistantMemoryState {
  const user = database.get('SELECT is_memory_on FROM users WHERE id = ?', userId);
  const items = database.all(
    `SELECT id, text, created_at AS createdAt, updated_at AS updatedAt FROM assistant_memories
     WHERE user_id = ? ORDER BY created_at DESC, rowid DESC`,
    userId,
  );
  return assistantMemoryStateSchema.parse({ enabled: user?.is_memory_on === 1, items });
}

export const switchMemory = ({ database, userId }: AssistantContext, isOn: boolean): void =>
  database.run('UPDATE users SET is_memory_on = ? WHERE id = ?', Number(isOn), userId);

export function deleteMemory({ database, userId }: AssistantContext, id: string): void {
  database.erase();
  database.run('DELETE FROM assistant_memories WHERE user_id = ? AND id = ?', userId, id);
}

export function clearMemory({ database, userId }: AssistantContext): void {
  database.erase();
  database.run('DELETE FROM assistant_memories WHERE user_id = ?', userId);
}

/** Whether another note has room beside those there are. */
export const hasRoom = ({ items }: AssistantMemoryState, text: string): boolean =>
  items.length < ASSISTANT_MEMORY_LIMITS.items &&
  items.reduce((sum, item) => sum + item.text.length, text.length) <= ASSISTANT_MEMORY_LIMITS.characters;

export function addMemory(
  { database, userId, now }: AssistantContext,
  text: string,
  id: string = randomUUID(),
): string {
  database.run(
    'INSERT INTO assistant_memories (id, user_id, text, created_at, updated_at) VALUES (?1, ?2, ?3, ?4, ?4)',
    id,
    userId,
    text,
    now.toISOString(),
  );
  return id;
}

/** What a reply tells of a note. The id says what its undoing has to undo. */
export const memoryEntry = (
  action: 'remembered' | 'forgot',
  { id, text }: Pick<AssistantMemoryItem, 'id' | 'text'>,
): B2MemoryEntry => ({ id: `${action}:${id}`, action, text, state: 'done', undoable: true });
