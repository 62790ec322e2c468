import { expect, it } from 'vitest';
import { addDays } from '@/core';
import { type Random, randomFrom } from '@/core/rules/testRules';
import { event } from '@/core/testItems';
import { AssistantDevice } from '@/testing/assistant/AssistantDevice';
import { pause, runSeeds } from '@/testing/sync/simulation';
import { type Task, taskSchema } from '../../../service/assistant/tasks';
import { openServiceInProcess } from '../../../service/inProcess';
import {
  checkReview,
  emptyReview,
  includedChanges,
  reconcileReview,
  reviewReady,
  toggleReview,
} from '../reviewState/reviewState';
import { UnconfirmedSaveError } from './UnconfirmedSaveError';

const STEPS = Number(process.env.STEPS ?? 60);

const today = '2026-03-09';

/** From the real clock, which goes on while the test runs, to noon of that day. */
const SHIFT = Date.parse(`${today}T12:00+08:00`) - Date.now();

/** Now and then a request or its answer gets lost. */
const poorNetwork =
  ({ below }: Random): AssistantDevice['fault'] =>
  () => {
    const chance = below(12);
    if (chance === 0) return 'offline';
    return chance === 1 ? 'lost reply' : null;
  };

/** The words that a person would use are read elsewhere: here a message is what it asks for. */
const messageOf = (tasks: Task[], now: number) => ({
  input: JSON.stringify(tasks),
  images: [],
  voiceTranscripts: [],
  locale: 'zh-Hans',
  timeZone: 'Asia/Shanghai',
  anchorInstant: new Date(now).toISOString(),
});

async function simulate(seed: number): Promise<void> {
  const random = randomFrom(seed);
  let passed = 0;
  const now = (): number => Date.now() + SHIFT + passed;
  const service = openServiceInProcess({
    now: () => new Date(now()),
    readMessage: async ({ text }) => taskSchema.array().parse(JSON.parse(text)),
  });
  const user = service.signUp();
  const devices = [new AssistantDevice(service), new AssistantDevice(service)] as const;
  const setFault = (fault: AssistantDevice['fault']): void => {
    for (const device of devices) device.fault = fault;
  };
  for (const device of devices) {
    device.now = now;
    device.signIn(user);
    await device.engine.sync();
  }
  setFault(poorNetwork(random));

  const approved = new Set<string>();
  /** What was said to be saved, and what was said not to be although it was. */
  const said = { saved: new Set<string>(), wrongly: [] as string[] };

  const newTask = async ({ repository }: AssistantDevice, step: number): Promise<Task> => {
    const { events } = await repository.read();
    const target = { words: events[random.below(events.length || 1)]?.title ?? '' };
    const [date, startMinute] = [addDays(today, random.below(3)), 60 * (8 + random.below(12))];
    const title = `事${step}`;
    return random.pick<Task>(
      { kind: 'create', item: 'event', title, date, startMinute, leads: random.pick([], [30]) },
      { kind: 'create', item: 'reminder', title, date, startMinute, person: `客户${random.below(3)}` },
      { kind: 'followUp', person: `客户${random.below(3)}`, text: `记录${step}`, date: today },
      { kind: 'change', target, date, startMinute },
      { kind: 'change', target, duration: 15 + random.below(60) },
      { kind: 'cancel', target },
    );
  };

  const approve = (device: AssistantDevice): void => {
    const proposal = device.chat.snapshot().state.conversation?.proposal;
    if (!proposal) return;
    let review = reconcileReview(emptyReview, proposal);
    for (const change of proposal.changes) {
      if (!change.blocked && random.below(3) === 0) review = toggleReview(review, change);
    }
    for (const { id, checks } of includedChanges(review)) {
      for (const check of checks) review = checkReview(review, id, check);
    }
    if (!reviewReady(review)) return;
    const selected = includedChanges(review).map(({ id }) => id);
    for (const id of selected) approved.add(id);
    const { chat } = device;
    const hear = async (isSaved: boolean): Promise<void> => {
      if (isSaved) for (const id of selected) said.saved.add(id);
      if (isSaved || chat.snapshot().pendingExecution) return;
      const { receipts } = await device.repository.read();
      const applied = new Set(receipts.flatMap(({ operationIds }) => operationIds));
      said.wrongly.push(...selected.filter((id) => applied.has(id)));
    };
    chat.apply(selected, review.checks).then(
      (outcome) => outcome && hear(!outcome.reviewRequired),
      (failure) => hear(failure instanceof UnconfirmedSaveError),
    );
  };

  const leave = (device: AssistantDevice): void => {
    // The screen can't be left while it saves.
    if (device.chat.snapshot().state.phase !== 'applying') device.reopenChat();
  };

  const correct = (device: AssistantDevice, title: string): void => {
    const changes = device.chat.snapshot().state.conversation?.proposal?.changes ?? [];
    const created = changes.find(
      ({ action, afterEvent, linkedTo }) => afterEvent && action === 'create' && !linkedTo,
    );
    if (!created?.afterEvent) return;
    const patch = { event: { ...created.afterEvent, title } };
    device.chat.updateProposal(created.id, patch, 'Asia/Shanghai').catch(() => undefined);
  };

  const editByHand = async ({ repository }: AssistantDevice, step: number): Promise<void> => {
    const { events } = await repository.read();
    const edited = events[random.below(events.length + 2)];
    const next = edited
      ? events.map((item) => (item === edited ? { ...item, note: `${step}` } : item))
      : [...events, event({ id: `own${step}`, date: today, title: `事${step}` })];
    await repository.saveSchedule(next).catch(() => undefined);
  };

  for (let step = 0; step < STEPS; step++) {
    const device = random.pick(...devices);
    const { chat } = device;
    const action = random.below(26);
    if (action < 6) void chat.send(messageOf([await newTask(device, step)], now())).catch(() => undefined);
    else if (action < 11) approve(device);
    else if (action < 13) void chat.resume().catch(() => undefined);
    else if (action < 14) void chat.retry().catch(() => undefined);
    else if (action < 15) leave(device);
    else if (action < 17) await device.restart();
    else if (action < 18) correct(device, `事${step}`);
    else if (action < 21) await editByHand(device, step);
    else if (action < 22) device.signIn(random.pick(user, null));
    else if (action < 23) passed += random.below(10) * 3_600_000;
    else if (action < 24) void chat.startNew().catch(() => undefined);
    else void device.engine.sync();
    await pause(random.below(40));
  }

  setFault(() => null);
  for (const device of devices) {
    device.signIn(user);
    await device.restart();
    for (let round = 0; round < 5; round++) {
      await service.assistantSettled();
      await pause(60);
      if (!device.chat.snapshot().pendingExecution) continue;
      await device.engine.sync();
      await device.chat.resume().catch(() => undefined);
    }
  }

  const counts = new Map<string, number>();
  const applied = new Map<AssistantDevice, Set<string>>();
  for (const device of devices) {
    const { receipts } = await device.repository.read();
    const ids = receipts.flatMap(({ operationIds }) => operationIds);
    applied.set(device, new Set(ids));
    for (const id of ids) counts.set(id, (counts.get(id) ?? 0) + 1);
  }
  const customerRows = service.database.all('SELECT change_id FROM assistant_saved_changes');
  const saved = new Set([...counts.keys(), ...customerRows.map(({ change_id }) => String(change_id))]);

  expect({ seed, twice: [...counts].filter(([, count]) => count > 1) }).toEqual({ seed, twice: [] });
  expect({ seed, unasked: [...saved].filter((id) => !approved.has(id)) }).toEqual({ seed, unasked: [] });
  expect({ seed, missing: [...said.saved].filter((id) => !saved.has(id)) }).toEqual({ seed, missing: [] });
  expect({ seed, wrongly: said.wrongly }).toEqual({ seed, wrongly: [] });
  for (const device of devices) {
    const { state, pendingExecution } = device.chat.snapshot();
    expect({ seed, pendingExecution }).toEqual({ seed, pendingExecution: false });
    const rows = (state.conversation?.turns ?? [])
      .flatMap(({ blocks }) => blocks)
      .flatMap((block) => (block.type === 'changes' ? block.rows : []));
    const wrong = rows.filter((row) => (row.state === 'saved') !== saved.has(row.id));
    expect({ seed, wrong }).toEqual({ seed, wrong: [] });
  }
  for (const device of devices) device.chat.kill();
  service.close();
}

it('saves each approved change once or not at all, and says which', () => runSeeds(simulate));
