import * as z from 'zod';
import { text, trimmedText, utcInstant } from './fields';
import { syncIdSchema } from './syncProtocol';

export const ASSISTANT_MEMORY_LIMITS = { items: 30, characters: 1500, itemCharacters: 200 } as const;

export const assistantMemoryTextSchema = trimmedText(1, ASSISTANT_MEMORY_LIMITS.itemCharacters);

export const assistantMemoryItemSchema = z.strictObject({
  id: syncIdSchema,
  text: assistantMemoryTextSchema,
  createdAt: utcInstant,
  updatedAt: utcInstant,
});
export type AssistantMemoryItem = z.infer<typeof assistantMemoryItemSchema>;

export const assistantMemoryStateSchema = z.strictObject({
  enabled: z.boolean(),
  items: z.array(assistantMemoryItemSchema).max(ASSISTANT_MEMORY_LIMITS.items),
});
export type AssistantMemoryState = z.infer<typeof assistantMemoryStateSchema>;

export const assistantMemorySettingsInputSchema = z.strictObject({ enabled: z.boolean() });

export const assistantMemoryUndoInputSchema = z.strictObject({ conversationId: syncIdSchema });

const entryText = text(0, ASSISTANT_MEMORY_LIMITS.itemCharacters);

/** What a reply remembered or forgot. */
export const b2MemoryEntrySchema = z.strictObject({
  id: syncIdSchema,
  action: z.enum(['remembered', 'updated', 'forgot', 'not_remembered']),
  text: entryText,
  previousText: entryText.optional(),
  reason: z.enum(['full', 'off', 'room']).optional(),
  state: z.enum(['done', 'undone']),
  undoable: z.boolean(),
});
export type B2MemoryEntry = z.infer<typeof b2MemoryEntrySchema>;
