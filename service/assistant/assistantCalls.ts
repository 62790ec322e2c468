import { z } from 'zod';
import { isKnownZone } from '@/core';
import {
  assistantMemorySettingsInputSchema,
  assistantMemoryStateSchema,
  assistantMemoryUndoInputSchema,
  assistantTranscriptionRequestSchema,
  assistantTranscriptionResponseSchema,
  b2ApprovalSchema,
  b2ConversationSchema,
  b2ExecutionSchema,
  b2MessageSchema,
  b2RunStatusSchema,
  syncIdSchema,
} from '@/data/schemas';
import { type Call, defineCall } from '../calls/call';
import { ServiceError } from '../calls/serviceError';
import { deleteConversation } from './conversation/conversations';
import { clearMemory, deleteMemory, readMemory, switchMemory } from './memory/memories';
import { undoMemoryChange } from './memory/undoMemoryChange';
import type { ModelServer } from './model/modelServer';
import { transcribe } from './model/transcribe';
import { approve } from './proposal/approve';
import { editProposal, proposalEditSchema } from './proposal/editProposal';
import { releaseApproval, reportExecution } from './proposal/settleApproval';
import type { Runs } from './runs/runs';

const PATH = '/api/v1/assistant/b2';

/** A message of the longest texts; an edit that holds an event with its reminders. */
const LARGEST_BODY = 1024 * 1024;

/** Some minutes of speech in base64. */
const LARGEST_RECORDING = 28 * 1024 * 1024;

const conversationReference = z.object({ conversationId: syncIdSchema });
const approvalReference = conversationReference.extend({ approvalId: syncIdSchema });

const runCalls = (runs: Runs): Call[] => [
  defineCall({
    method: 'POST',
    path: `${PATH}/runs`,
    access: 'user',
    bodyLimit: LARGEST_BODY,
    reply: b2RunStatusSchema,
    answerInSteps: async (context) => runs.start(context, context.body(b2MessageSchema)),
  }),
  defineCall({
    method: 'GET',
    path: `${PATH}/runs/:id`,
    access: 'user',
    reply: b2RunStatusSchema,
    answerInSteps: (context) =>
      runs.read(context, context.param('id'), context.query.get('conversationId') ?? ''),
  }),
  defineCall({
    method: 'POST',
    path: `${PATH}/runs/:id/cancel`,
    access: 'user',
    reply: b2RunStatusSchema,
    answer: (context) =>
      runs.cancel(context, context.param('id'), context.body(conversationReference).conversationId),
  }),
];

const proposalCalls: Call[] = [
  defineCall({
    method: 'DELETE',
    path: `${PATH}/conversations/:id`,
    access: 'user',
    reply: z.void(),
    answer: (context) => deleteConversation(context, context.param('id')),
  }),
  defineCall({
    method: 'POST',
    path: `${PATH}/proposals/edit`,
    access: 'user',
    bodyLimit: LARGEST_BODY,
    reply: b2ConversationSchema,
    answer: (context) => editProposal(context, context.body(proposalEditSchema)),
  }),
  defineCall({
    method: 'POST',
    path: `${PATH}/approvals`,
    access: 'user',
    reply: b2ExecutionSchema,
    answer: (context) => {
      const approval = context.body(b2ApprovalSchema);
      if (!isKnownZone(approval.timeZone)) throw new ServiceError(400, 'AI_APPROVAL_INVALID');
      return approve(context, approval);
    },
  }),
  defineCall({
    method: 'POST',
    path: `${PATH}/approvals/release`,
    access: 'user',
    reply: b2ConversationSchema,
    answer: (context) => releaseApproval(context, context.body(approvalReference)),
  }),
  defineCall({
    method: 'POST',
    path: `${PATH}/execution-results`,
    access: 'user',
    reply: b2ConversationSchema,
    answer: (context) => reportExecution(context, context.body(approvalReference)),
  }),
];

const memoryCalls: Call[] = [
  defineCall({
    method: 'GET',
    path: `${PATH}/memory`,
    access: 'user',
    reply: assistantMemoryStateSchema,
    answer: readMemory,
  }),
  defineCall({
    method: 'DELETE',
    path: `${PATH}/memory`,
    access: 'user',
    reply: assistantMemoryStateSchema,
    answer: (context) => {
      clearMemory(context);
      return readMemory(context);
    },
  }),
  defineCall({
    method: 'PUT',
    path: `${PATH}/memory/settings`,
    access: 'user',
    reply: assistantMemoryStateSchema,
    answer: (context) => {
      switchMemory(context, context.body(assistantMemorySettingsInputSchema).enabled);
      return readMemory(context);
    },
  }),
  defineCall({
    method: 'DELETE',
    path: `${PATH}/memory/:id`,
    access: 'user',
    reply: assistantMemoryStateSchema,
    answer: (context) => {
      deleteMemory(context, context.param('id'));
      return readMemory(context);
    },
  }),
  defineCall({
    method: 'POST',
    path: `${PATH}/memory/changes/:id/undo`,
    access: 'user',
    reply: b2ConversationSchema,
    answer: (context) => {
      const { conversationId } = context.body(assistantMemoryUndoInputSchema);
      return undoMemoryChange(context, conversationId, context.param('id'));
    },
  }),
];

export const assistantCalls = (runs: Runs, modelServer: ModelServer | undefined): Call[] => [
  ...runCalls(runs),
  ...proposalCalls,
  ...memoryCalls,
  defineCall({
    method: 'POST',
    path: '/api/v1/assistant/transcriptions',
    access: 'user',
    bodyLimit: LARGEST_RECORDING,
    reply: assistantTranscriptionResponseSchema,
    answerInSteps: async (context) => ({
      transcript: await transcribe(modelServer, context.body(assistantTranscriptionRequestSchema)),
    }),
  }),
];
