import type { B2Block, B2Conversation, B2MemoryEntry } from '@/data/schemas';
import { ServiceError } from '../../calls/serviceError';
import type { AssistantContext } from '../assistantContext';
import { requireConversation, storeConversation } from '../conversation/conversations';
import { addMemory, deleteMemory, hasRoom, readMemory } from './memories';

function undo(context: AssistantContext, { id, action, text }: B2MemoryEntry): void {
  const memory = readMemory(context);
  const itemId = id.slice(id.indexOf(':') + 1);
  const isThere = memory.items.some((item) => item.id === itemId);
  if (isThere !== (action === 'remembered')) throw new ServiceError(409, 'AI_MEMORY_CHANGE_UNAVAILABLE');
  if (isThere) deleteMemory(context, itemId);
  else if (hasRoom(memory, text)) addMemory(context, text, itemId);
  else throw new ServiceError(409, 'AI_MEMORY_FULL');
}

/** Takes back what a reply has remembered or forgotten. */
export function undoMemoryChange(
  context: AssistantContext,
  conversationId: string,
  changeId: string,
): B2Conversation {
  const { conversation, offers } = requireConversation(context, conversationId);
  const isMeant = ({ id, undoable }: B2MemoryEntry): boolean => id === changeId && undoable;
  const entry = conversation.turns
    .flatMap(({ blocks }) => blocks.flatMap((block) => (block.type === 'memory' ? block.entries : [])))
    .find(isMeant);
  if (!entry) throw new ServiceError(409, 'AI_MEMORY_CHANGE_UNAVAILABLE');
  undo(context, entry);

  const undone = (block: B2Block): B2Block =>
    block.type === 'memory'
      ? {
          ...block,
          entries: block.entries.map((other) =>
            isMeant(other) ? { ...other, state: 'undone', undoable: false } : other,
          ),
        }
      : block;
  const turns = conversation.turns.map((turn) => ({ ...turn, blocks: turn.blocks.map(undone) }));
  return storeConversation(context, { conversation: { ...conversation, turns }, offers });
}
