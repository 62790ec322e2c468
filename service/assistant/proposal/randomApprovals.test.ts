import { expect, it } from 'vitest';
import { type Random, randomFrom } from '@/core/rules/testRules';
import { event, reminder } from '@/core/testItems';
import { type B2Conversation, b2ExecutionSchema } from '@/data/schemas';
import { editOnce } from '@/testing/sync/editOnce';
import { runSeeds, SEEDS } from '@/testing/sync/simulation';
import { TestDevice } from '@/testing/sync/TestDevice';
import { openServiceInProcess } from '../../inProcess';
import type { TargetDraft, Task } from '../tasks';
import { newChat } from '../testChat';

const STEPS = 25;
const NOW = '2026-01-06T08:00:00.000Z';
const dates = ['2026-01-07', '2026-01-08', '2026-01-09', '2026-01-12'] as const;

/** A series that several changes can be about, with reminders of its own. */
const series = [
  event({ id: 'series', title: '晨会', repeat: { frequency: 'daily' } }),
  reminder({
    id: 'before',
    title: '准备晨会',
    linkedEventId: 'series',
    reminderOffsetMinutes: 30,
    startMinute: 510,
  }),
  reminder({ id: 'after', title: '晨会记录', linkedEventId: 'series', startMinute: 700 }),
];

/** Asks for something about an item of the schedule, or for a new one. */
async function randomTask({ repository }: TestDevice, random: Random, text: string): Promise<Task> {
  const { events, days } = await repository.read();
  const date = random.pick(...dates);
  const startMinute = random.pick(0, 605, 1439);
  const item = random.pick(undefined, ...events, ...events);
  if (!item) {
    const words = random.pick(undefined, ...days)?.title;
    if (words) return { kind: 'days', words, isCancelled: true };
    const leads = random.pick([], [30, 1440]);
    return { kind: 'create', item: random.pick('event', 'reminder'), title: text, date, startMinute, leads };
  }
  const scope = random.pick<TargetDraft['scope']>('occurrence', 'occurrence', 'following', 'series');
  const target: TargetDraft = { words: item.title, scope, date: random.pick(undefined, ...dates) };
  return random.pick<Task>(
    { kind: 'cancel', target },
    { kind: 'change', target, startMinute },
    { kind: 'change', target, title: text },
    { kind: 'change', target, date, shift: 30 },
  );
}

async function simulate(seed: number): Promise<number> {
  const random = randomFrom(seed);
  let task: Task = { kind: 'say', text: '你好' };
  const service = openServiceInProcess({ readMessage: async () => [task] });
  const user = service.signUp();
  const [phone, tablet] = [new TestDevice(service), new TestDevice(service)];
  const syncAll = async (): Promise<void> => {
    for (const { engine } of [phone, tablet, phone]) await engine.sync();
  };
  phone.signIn(user);
  tablet.signIn(user);
  await syncAll();
  await phone.repository.transact((state) => void state.events.push(...series));
  await syncAll();
  const { deviceId } = await phone.repository.read();
  const chat = newChat(service, user);
  let conversation: B2Conversation | undefined;
  let saved = 0;

  const ask = async (text: string): Promise<void> => {
    task = await randomTask(phone, random, text);
    conversation = await chat.say(text, { anchorInstant: NOW });
  };
  /** Approves something that can be saved. On a phone that has seen all that the service knows, it must work. */
  const save = async (isInStep: boolean): Promise<void> => {
    const changes = conversation?.proposal?.changes.filter(({ blocked }) => !blocked) ?? [];
    const ids = new Set(changes.map(({ id }) => id));
    const change = random.pick(
      undefined,
      ...changes.filter(({ linkedTo }) => !linkedTo || ids.has(linkedTo)),
    );
    if (!conversation || !change) return;
    const selected = [change.id, change.linkedTo ?? change.id];
    const execution = b2ExecutionSchema.parse(await chat.approve(conversation, selected, { deviceId }));
    try {
      await phone.repository.executeAssistant(execution, () => undefined);
      saved += 1;
    } catch (error) {
      if (isInStep) throw error;
      conversation = await chat.release(execution.approvalId);
      return;
    }
    conversation = await chat.report(execution.approvalId);
  };

  for (let step = 0; step < STEPS; step++) {
    const text = `文${step}`;
    const chance = random.below(10);
    if (chance < 2) await editOnce(phone, random, text);
    else if (chance < 4) await editOnce(tablet, random, text);
    else if (chance < 5) await random.pick(phone, tablet).engine.sync();
    else if (chance < 7) await ask(text);
    else if (chance < 8) await save(false);
    else {
      await syncAll();
      const before = conversation?.proposal?.version;
      await ask(text);
      // Changes are brought up to date when others join them.
      const isInStep = conversation?.proposal?.version !== before;
      await save(isInStep);
      // This one rests on what the first has left, which the cloud has not seen.
      await save(isInStep);
    }
  }
  service.close();
  return saved;
}

it('proposes nothing that a phone in step with the cloud would refuse', async () => {
  const saved = await runSeeds(simulate);
  expect(saved.reduce((sum, count) => sum + count, 0)).toBeGreaterThan(SEEDS);
});
