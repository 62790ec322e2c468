import { expect, it } from 'vitest';
import { type Random, randomFrom } from '@/core/rules/testRules';
import type { SharedState, StateChange } from '@/data';
import { editOnce } from '@/testing/sync/editOnce';
import { pause, poorConnection, runSeeds, shownOn } from '@/testing/sync/simulation';
import { TestDevice, type TestUser } from '@/testing/sync/TestDevice';
import { openServiceInProcess } from '../../service/inProcess';

const STEPS = 60;

/** The texts that somebody wrote, without the names of what they stand in. */
const textsIn = (...values: unknown[]): string[] => JSON.stringify(values).match(/(?<!新)文\d+/g) ?? [];

const listsOf = ({ events, days, categories }: SharedState): unknown[] => [events, days, categories];

/** Watches devices: whose each text is, and whether a merge leaves anything behind. */
function watchOwners(devices: readonly TestDevice[]) {
  const own = new Map<string | null, Set<string>>();
  const lost: string[] = [];
  /** What a user deleted or wrote over, perhaps on another device while a merge was under way. */
  const removed = new Set<string>();
  const give = (userId: string | null, texts: readonly string[]): void => {
    own.set(userId, new Set([...(own.get(userId) ?? []), ...texts]));
  };
  const follow = ({ before, after, mode }: StateChange): void => {
    const known = textsIn(...listsOf(before));
    if (mode === 'local') {
      const left = textsIn(...listsOf(after));
      give(
        after.sourceOwnerId,
        left.filter((text) => !known.includes(text)),
      );
      for (const text of known) if (!left.includes(text)) removed.add(text);
    }
    if (after.import && !before.import) {
      const { mode, targetId } = after.import;
      give(targetId, mode === 'merge' ? known : textsIn(before.categories));
    }
    if (before.import?.mode === 'merge' && after.sourceOwnerId === before.import.targetId) {
      const kept = textsIn(...listsOf(after), after.conflicts);
      lost.push(...known.filter((text) => !kept.includes(text) && !removed.has(text)));
    }
  };
  for (const device of devices) device.onChange = follow;
  return { lost, isStrange: (userId: string) => (text: string) => !own.get(userId)?.has(text) };
}

/** Answers the question what becomes of the device's data, if it is asked. */
async function answer({ engine }: TestDevice, mode: 'merge' | 'replace'): Promise<void> {
  if (engine.snapshot().choice) await engine.choose(mode).catch(() => undefined); // it is asked again
}

async function happenOnce(phone: TestDevice, users: readonly TestUser[], random: Random): Promise<void> {
  const chance = random.below(12);
  if (chance < 5) void phone.engine.sync(random.below(3) === 0);
  else if (chance < 7) await phone.restart();
  else if (chance < 9) phone.signIn(users[random.below(users.length)] ?? null);
  else void answer(phone, random.pick('merge', 'replace'));
}

async function simulate(seed: number): Promise<void> {
  const random = randomFrom(seed);
  const service = openServiceInProcess({ pageSize: 5 });
  const users = [service.signUp('甲'), service.signUp('乙')];
  const phone = new TestDevice(service);
  const homes = users.map((user) => {
    const home = new TestDevice(service);
    home.signIn(user);
    return home;
  });
  const { lost, isStrange } = watchOwners([phone, ...homes]);
  for (const home of homes) await home.engine.sync();
  phone.signIn(users[0] ?? null);
  phone.fault = poorConnection(random);

  for (let step = 0; step < STEPS; step++) {
    const chance = random.below(10);
    if (chance < 4) await editOnce(phone, random, `文${step}`);
    else if (chance < 9) await happenOnce(phone, users, random);
    else {
      const home = random.pick(homes[0], homes[1]);
      if (home) await editOnce(home, random, `文${step}`);
      void home?.engine.sync();
    }
    await pause(random.below(10));
  }

  phone.fault = () => null;
  for (let round = 0; round < 4; round++) {
    await phone.engine.sync(true);
    await answer(phone, 'merge');
    if (phone.engine.snapshot().status === 'retrying') await phone.engine.retrySavedChanges();
  }
  expect(phone.engine.snapshot()).toMatchObject({ status: 'synced', pending: 0, error: '', choice: null });
  for (const [index, { userId }] of users.entries()) {
    const home = homes[index] ?? phone;
    await home.engine.sync(true);
    await home.engine.sync(true);
    const shown = await shownOn(home);
    expect(textsIn(shown).filter(isStrange(userId))).toEqual([]);
    if (phone.user?.userId !== userId) continue;
    await phone.engine.sync(true);
    expect(await shownOn(phone)).toEqual(shown);
  }
  expect(lost).toEqual([]);
  service.close();
}

it('gives another user on the same phone what they chose, all of it and nothing else', () =>
  runSeeds(simulate));
