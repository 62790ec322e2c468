import { afterEach, beforeEach, expect, it } from 'vitest';
import { assistantMemoryStateSchema, type B2Conversation, type B2MemoryEntry } from '@/data/schemas';
import { openServiceInProcess } from '../../inProcess';
import { newChat } from '../testChat';

let service: ReturnType<typeof openServiceInProcess>;
let chat: ReturnType<typeof newChat>;
beforeEach(() => {
  service = openServiceInProcess();
  chat = newChat(service, service.signUp());
});
afterEach(() => service.close());

const memory = async (method = 'GET', path = 'memory', body?: unknown) => {
  const { enabled, items } = assistantMemoryStateSchema.parse(await chat.call(method, path, body));
  return { enabled, texts: items.map(({ text }) => text), ids: items.map(({ id }) => id) };
};
const entryOf = ({ turns }: B2Conversation): B2MemoryEntry | undefined =>
  turns.at(-1)?.blocks.flatMap((block) => (block.type === 'memory' ? block.entries : []))[0];
const undo = async (entry: B2MemoryEntry | undefined) =>
  chat.post(`memory/changes/${encodeURIComponent(entry?.id ?? '')}/undo`, {
    conversationId: chat.conversationId,
  });
const say = (input: string) => chat.say(input, { anchorInstant: new Date().toISOString() });

it('remembers and forgets on request, and takes either back once', async () => {
  const remembered = entryOf(await say('记住张阿姨不吃辣'));
  expect(remembered).toMatchObject({
    action: 'remembered',
    text: '张阿姨不吃辣',
    state: 'done',
    undoable: true,
  });
  const forgot = entryOf(await say('忘记张阿姨不吃辣'));
  expect((await memory()).texts).toEqual([]);
  await undo(forgot);
  expect((await memory()).texts).toEqual(['张阿姨不吃辣']);
  expect(await undo(remembered)).toMatchObject({
    turns: [{}, { blocks: [{}, { entries: [{ state: 'undone', undoable: false }] }] }, {}, {}],
  });
  expect((await memory()).texts).toEqual([]);
  await expect(undo(remembered)).rejects.toThrow('AI_MEMORY_CHANGE_UNAVAILABLE');
});

it('keeps thirty notes, none while it is switched off, and drops what the user deletes', async () => {
  for (let note = 1; note <= 30; note++) await say(`记住第 ${note} 条`);
  expect(entryOf(await say('记住这一条'))).toMatchObject({ action: 'not_remembered', reason: 'full' });
  const { ids } = await memory();
  expect((await memory('DELETE', `memory/${ids[0]}`)).texts).toHaveLength(29);
  expect((await memory('PUT', 'memory/settings', { enabled: false })).enabled).toBe(false);
  expect(entryOf(await say('记住这一条'))).toMatchObject({ action: 'not_remembered', reason: 'off' });
  expect(await memory('DELETE')).toEqual({ enabled: false, texts: [], ids: [] });
});
