import { randomUUID } from 'node:crypto';
import {
  B2_PROTOCOL,
  type B2Conversation,
  type B2Message,
  type B2RunStatus,
  b2ConversationSchema,
  b2ExecutionSchema,
  b2RunStatusSchema,
} from '@/data/schemas';
import type { openServiceInProcess } from '../inProcess';

type Service = ReturnType<typeof openServiceInProcess>;

/** A Wednesday, four in the afternoon in Shanghai. */
export const WROTE_AT = '2026-12-23T08:00:00.000Z';

/** A chat as the app holds it: it checks every reply as strictly. */
export function newChat(service: Service, user: { headers: Record<string, string> }) {
  const conversationId = randomUUID();
  const call = async (method: string, path: string, body?: unknown): Promise<unknown> => {
    const reply = await service.request({
      method,
      path: `/api/v1/assistant/b2/${path}`,
      headers: user.headers,
      body,
    });
    if (reply.status >= 300) throw new Error(JSON.stringify(reply.body));
    return reply.body;
  };
  const post = (path: string, body: unknown) => call('POST', path, body);
  const messageOf = (input: string, values: Partial<B2Message> = {}): B2Message => ({
    protocol: B2_PROTOCOL,
    requestId: randomUUID(),
    conversationId,
    input,
    voiceTranscripts: [],
    images: [],
    anchorInstant: WROTE_AT,
    timeZone: 'Asia/Shanghai',
    locale: 'zh-Hans',
    ...values,
  });
  const start = async (message: B2Message): Promise<B2RunStatus> =>
    b2RunStatusSchema.parse(await post('runs', message));
  const read = async ({ runId }: B2RunStatus): Promise<B2RunStatus> =>
    b2RunStatusSchema.parse(await call('GET', `runs/${runId}?conversationId=${conversationId}`));
  const send = async (message: B2Message): Promise<B2Conversation> => {
    const started = await start(message);
    await service.assistantSettled();
    const { conversation, error } = started.status === 'running' ? await read(started) : started;
    if (!conversation) throw new Error(error?.code);
    return conversation;
  };
  const approve = async ({ proposal }: B2Conversation, selected?: readonly string[], values = {}) => {
    if (!proposal) throw new Error('Nothing is proposed.');
    const { id: proposalId, version, changes } = proposal;
    const chosen = changes.filter(({ id, blocked }) => selected?.includes(id) ?? !blocked);
    const approval = {
      conversationId,
      proposalId,
      version,
      deviceId: 'phone',
      timeZone: 'Asia/Shanghai',
      selected: chosen.map(({ id }) => id),
      checks: Object.fromEntries(chosen.map(({ id, checks }) => [id, checks])),
      ...values,
    };
    return b2ExecutionSchema.parse(await post('approvals', approval));
  };
  const settle = async (path: 'approvals/release' | 'execution-results', approvalId: string) =>
    b2ConversationSchema.parse(await post(path, { conversationId, approvalId }));

  return {
    headers: user.headers,
    conversationId,
    call,
    post,
    messageOf,
    start,
    read,
    send,
    say: (input: string, values?: Partial<B2Message>) => send(messageOf(input, values)),
    approve,
    release: (approvalId: string) => settle('approvals/release', approvalId),
    report: (approvalId: string) => settle('execution-results', approvalId),
  };
}
