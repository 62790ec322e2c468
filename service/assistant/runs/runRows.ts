import { createHash } from 'node:crypto';
import { stableStringify } from '@/core';
import type { B2Message, B2RunProgress, B2RunStatus } from '@/data/schemas';
import { isTextKey, t } from '@/i18n';
import { ServiceError } from '../../calls/serviceError';
import type { AssistantContext } from '../assistantContext';
import { findConversation } from '../conversation/conversations';

type RunState = 'running' | 'complete' | 'failed';

export interface Run {
  requestId: string;
  conversationId: string;
  /** Tells a message sent again from another one under its id; the message itself is not kept. */
  messageHash: string;
  status: RunState;
  progress: B2RunProgress[];
  errorCode: string | null;
}

export const hashMessage = (message: B2Message): string =>
  createHash('sha256').update(stableStringify(message)).digest('hex');

const isState = (value: unknown): value is RunState =>
  value === 'running' || value === 'complete' || value === 'failed';

export function findRun({ database, userId }: AssistantContext, requestId: string): Run | undefined {
  const row = database.get(
    'SELECT * FROM assistant_runs WHERE user_id = ? AND request_id = ?',
    userId,
    requestId,
  );
  if (!row || !isState(row.status)) return undefined;
  return {
    requestId,
    conversationId: String(row.conversation_id),
    messageHash: String(row.message_hash),
    status: row.status,
    progress: JSON.parse(String(row.progress)),
    errorCode: row.error_code === null ? null : String(row.error_code),
  };
}

export function storeRun({ database, userId }: AssistantContext, run: Run): void {
  database.run(
    `INSERT OR REPLACE INTO assistant_runs
       (user_id, request_id, conversation_id, message_hash, status, progress, error_code)
     VALUES (?, ?, ?, ?, ?, ?, ?)`,
    userId,
    run.requestId,
    run.conversationId,
    run.messageHash,
    run.status,
    JSON.stringify(run.progress),
    run.errorCode,
  );
}

/** Ends the other runs of a conversation: the app shows one at a time. Gives their ids. */
export const cancelRuns = ({ database, userId }: AssistantContext, conversationId: string): string[] =>
  database
    .all(
      `UPDATE assistant_runs SET status = 'failed', error_code = 'AI_CANCELLED'
       WHERE user_id = ? AND conversation_id = ? AND status = 'running' RETURNING request_id`,
      userId,
      conversationId,
    )
    .map(({ request_id }) => String(request_id));

/** How a run stands, as the app reads it. A complete one comes with the conversation as it is now. */
export function runStatus(context: AssistantContext, run: Run): B2RunStatus {
  const { requestId: runId, conversationId, status, progress, errorCode } = run;
  const stands = { runId, conversationId, status, progress };
  if (errorCode) {
    const key = `assistant.error.${errorCode}`;
    return { ...stands, error: { code: errorCode, message: isTextKey(key) ? t(key) : errorCode } };
  }
  if (status === 'running') return stands;
  const stored = findConversation(context, conversationId);
  if (!stored) throw new ServiceError(404, 'AI_CONVERSATION_UNAVAILABLE');
  return { ...stands, conversation: stored.conversation };
}
