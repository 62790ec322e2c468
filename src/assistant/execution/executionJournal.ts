import * as z from 'zod';
import type { LongTexts } from '@/data';
import { type B2Execution, b2ExecutionSchema } from '@/data/schemas';
import { t } from '@/i18n';
import { apiBaseUrl } from '@/session';

/** An approved execution from the moment the service gave it until its result is reported. */
export interface ExecutionJournal {
  /** The conversation in which it was approved. */
  conversationId: string;
  execution: B2Execution;
}

const journalSchema = z.object({ conversationId: z.string(), execution: b2ExecutionSchema });

export const executionJournalKey = (userId: string): string =>
  `wrenfold:assistant:execution:b2:${apiBaseUrl}:${userId}`;

function readJournal(stored: string): ExecutionJournal | null {
  try {
    return journalSchema.parse(JSON.parse(stored));
  } catch {
    return null;
  }
}

/** The user's unfinished execution, or null. Fails when there is one that can't be read. */
export async function readB2Execution(
  texts: Pick<LongTexts, 'getItem'>,
  userId: string,
): Promise<ExecutionJournal | null> {
  const stored = await texts.getItem(executionJournalKey(userId));
  if (stored === null) return null;
  const journal = readJournal(stored);
  if (journal?.execution.ownerId === userId) return journal;
  throw new Error(t('ask.execution.unreadable'));
}
