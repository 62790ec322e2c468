import { afterEach, expect, it, vi } from 'vitest';
import { assistantMemoryStateSchema, type B2Message } from '@/data/schemas';
import type { ServiceReply } from '@/session';
import { refusal, testAssistantAccount } from '@/testing/assistant/testAssistantAccount';
import { createAssistantClient } from './assistantClient';
import { assistantErrorText, assistantResponseError } from './assistantResponseError';
import { limitGuidance } from './limitGuidance';
import { createTranscription } from './transcription';

afterEach(() => {
  vi.useRealTimers();
});

const memory = { enabled: true, items: [] };
const readMemory = (answer: Parameters<typeof testAssistantAccount>[0], signal?: AbortSignal) =>
  createAssistantClient(testAssistantAccount(answer).account).b2Request({
    path: 'memory',
    method: 'GET',
    schema: assistantMemoryStateSchema,
    signal,
  });

it('sends what every call carries, and a body only where there is one', async () => {
  const sent: unknown[] = [];
  const value = await readMemory((request) => {
    sent.push(request);
    return { body: memory };
  });
  expect(value).toEqual(memory);
  expect(sent).toMatchObject([
    {
      method: 'GET',
      path: '/assistant/b2/memory',
      headers: { 'X-Wrenfold-Schedule': '2', 'x-wrenfold-reply': '4', 'accept-language': 'zh-Hans' },
    },
  ]);
  expect(sent[0]).not.toHaveProperty('body');
});

it('tells a lost network, a broken reply and a service that says no apart', async () => {
  const offline = () => Promise.reject(new TypeError('Network request failed'));
  await expect(readMemory(offline)).rejects.toMatchObject({
    code: 'AI_CONNECTION_ERROR',
    message: '无法连接Zolvi，请重试。', // no message was sent that could be kept
  });
  await expect(readMemory(() => ({ body: {} }))).rejects.toMatchObject({
    code: 'AI_PROVIDER_INVALID_RESPONSE',
  });
  const cut = { bodyError: new TypeError('terminated') };
  await expect(readMemory(() => cut)).rejects.toMatchObject({ code: 'AI_CONNECTION_ERROR' });
  await expect(readMemory(() => refusal('AI_PAUSED'))).rejects.toMatchObject({ code: 'AI_PAUSED' });
});

it('ends after 45 seconds, or when its caller has enough', async () => {
  vi.useFakeTimers();
  const never = () => new Promise<never>(() => undefined);
  const late = expect(readMemory(never)).rejects.toMatchObject({ code: 'AI_TIMEOUT' });
  await vi.advanceTimersByTimeAsync(45_000);
  await late;
  const caller = new AbortController();
  const left = expect(readMemory(never, caller.signal)).rejects.toBe('enough');
  await vi.advanceTimersByTimeAsync(1);
  caller.abort('enough');
  await left;
});

it('gives a reply to nobody but the one who asked', async () => {
  const user = testAssistantAccount(() => {
    user.signIn('u2');
    return { body: memory };
  });
  const client = createAssistantClient(user.account);
  const request = client.b2Request({ path: 'memory', schema: assistantMemoryStateSchema });
  await expect(request).rejects.toMatchObject({ code: 'ACCOUNT_CHANGED', message: '当前账号已切换。' });
});

const message: B2Message = {
  protocol: 1,
  requestId: 'request',
  conversationId: 'conversation',
  input: '明天有什么安排',
  voiceTranscripts: [],
  images: [],
  anchorInstant: '2026-03-10T09:00:00+08:00',
  timeZone: 'Asia/Shanghai',
  locale: 'zh-Hans',
};

/** Follows a run whose readings are given one after another. */
async function follow(readings: Partial<ServiceReply>[]) {
  const waits: number[] = [];
  const running = { runId: 'request', conversationId: 'conversation', status: 'running', progress: [] };
  const replies = [{ body: running }, ...readings.map((reply) => ({ body: running, ...reply }))];
  const { account } = testAssistantAccount(
    () => replies.shift() ?? { body: { ...running, status: 'complete' } },
  );
  const client = createAssistantClient(account, async (milliseconds) => void waits.push(milliseconds));
  const end = await client
    .sendB2Message(message, new AbortController().signal)
    .catch((error: unknown) => error);
  return { end, waits };
}

it('follows a run over passing failures, ever more slowly', async () => {
  const failures = Array.from({ length: 8 }, () => refusal(undefined, 502));
  const { end, waits } = await follow([...failures, {}, ...failures]);
  expect(end).toMatchObject({ status: 'complete' });
  expect([waits[0], waits[1], waits[13], waits[16]]).toEqual([1000, 1150, 2950, 3000]);
  expect((await follow([...failures, refusal(undefined, 503)])).end).toMatchObject({ code: 'HTTP_503' });
  expect((await follow([refusal(undefined, 500)])).end).toMatchObject({ code: 'HTTP_500' });
});

it.each([
  [
    refusal('AI_DAILY_LIMIT', 429, { resetAt: 'x' }),
    'message',
    '今天的Zolvi用量已用完，请明天再试。你输入的内容已保留。',
  ],
  [refusal('NEW_CODE', 400, { message: '请先升级。' }), 'message', '请先升级。'],
  [refusal('NEW_CODE', 400, { message: '' }), 'message', 'Zolvi暂时无法回复，请重试。'],
  [refusal(undefined, 413), 'message', '附件过大，请减少数量或使用较小的文件。'],
  [refusal(undefined, 500), 'voice', '无法转为文字，请重试此段录音，或重新录制。'],
  [refusal('AI_CONVERSATION_UNAVAILABLE'), 'change', '此对话已过期，请开始新对话。'],
] as const)('words the refusal %#', (reply, sent, expected) => {
  const { message: text } = assistantResponseError(reply, sent);
  expect(text).toBe(expected);
});

it('tells when a limit ends, on the clock of the user', () => {
  const options = {
    zone: 'Asia/Shanghai',
    timeFormat: '24h',
    now: Date.parse('2026-03-10T12:00:00Z'),
  } as const;
  const detail = (resetAt: string | null, zone = 'Asia/Shanghai') =>
    limitGuidance('AI_DAILY_LIMIT', resetAt, { ...options, zone })?.detail;
  expect(detail('2026-03-10T15:30:00Z')).toContain('请于 23:30 后再试');
  expect(detail('2026-03-10T16:00:00Z')).toContain('请于明天 00:00 后再试');
  expect([detail('soon'), detail(null)]).toEqual(Array(2).fill(detail('')));
  expect(detail('2026-03-10T15:30:00Z', 'Mars/Base')).toBeDefined();
  expect(limitGuidance('AI_ACCOUNT_PAUSED', null, options)?.retry).toBe(false);
  expect(limitGuidance('AI_TIMEOUT', null, options)).toBeNull();
  expect(assistantErrorText('NEW_CODE', '原文')).toBe('原文');
});

it('asks for the account again when a transcription is refused', async () => {
  const transcribe = (reply: Partial<ServiceReply>, recheck = vi.fn()) =>
    createTranscription(testAssistantAccount(() => reply).account, recheck)(
      'data:audio/mp4;base64,AA',
      'zh-CN',
    );
  const recheck = vi.fn();
  await expect(transcribe(refusal('AUTH_REQUIRED', 401), recheck)).rejects.toMatchObject({
    code: 'AUTH_REQUIRED',
  });
  expect(recheck).toHaveBeenCalledOnce();
  await expect(transcribe({ body: { transcript: '' } })).rejects.toThrow('未识别到语音');
  await expect(transcribe({ body: { transcript: '你好' } })).resolves.toBe('你好');
});
