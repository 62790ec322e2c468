import { expect, it } from 'vitest';
import { type Random, randomFrom } from '@/core/rules/testRules';
import { localEntities } from '@/data';
import { openLedger } from '@/testing/sync/editLedger';
import { editOnce } from '@/testing/sync/editOnce';
import { pause, poorConnection, runSeeds, shownOn } from '@/testing/sync/simulation';
import { TestDevice, type TestUser } from '@/testing/sync/TestDevice';
import { openServiceInProcess } from '../../service/inProcess';

const STEPS = 90;

/** Signs in on an empty device that has no network yet, so that its user writes before it knows the account. */
async function signInOffline(device: TestDevice, user: TestUser): Promise<void> {
  const { fault } = device;
  device.signIn(user);
  device.fault = () => 'offline';
  await device.engine.sync();
  device.fault = fault;
}

/** Something that happens to a device, other than an edit. */
async function happenOnce(device: TestDevice, random: Random, empty: () => Promise<void>): Promise<void> {
  const chance = random.below(40);
  if (chance < 22) void device.engine.sync();
  else if (chance < 28) await device.restart();
  else if (chance < 31) device.engine.setOnline(random.below(2) === 0);
  else if (chance < 36) device.files.delete(random.pick('', ...device.files.keys()));
  else if (chance < 37) await empty();
  else void device.engine.retrySavedChanges().catch(() => undefined); // it tells of the network
}

/** What a user does about changes that are held up: a photo that is gone is removed, and all is sent again. */
async function mend({ repository, engine, files }: TestDevice): Promise<void> {
  await repository.transact((state) => {
    state.days = state.days.map((day) =>
      day.photoUri && !files.has(day.photoUri) ? { ...day, photoUri: null, revision: day.revision + 1 } : day,
    );
  });
  await engine.retrySavedChanges();
}

/** Makes new items of all copies that the device has kept. */
async function restoreAll({ engine }: TestDevice): Promise<void> {
  for (const { entityId, at } of engine.snapshot().recoverable) await engine.restoreCopy(entityId, at);
}

async function simulate(seed: number): Promise<void> {
  const random = randomFrom(seed);
  const service = openServiceInProcess({ pageSize: 5 });
  const user = service.signUp();
  const [one, two, late] = [new TestDevice(service), new TestDevice(service), new TestDevice(service)];
  const ledger = openLedger([one, two]);
  for (const device of [one, two]) {
    device.fault = poorConnection(random);
    await signInOffline(device, user);
  }
  for (let step = 0; step < STEPS; step++) {
    const device = random.pick(one, two);
    if (random.below(4) > 0) ledger.add(device, await editOnce(device, random, `文${step}`));
    else {
      await happenOnce(device, random, async () => {
        ledger.empty(device);
        await device.reset();
        await signInOffline(device, user);
      });
    }
    await pause(random.below(8));
  }

  late.signIn(user);
  const devices = [one, two, late];
  for (const device of devices) {
    device.fault = () => null;
    device.engine.setOnline(true);
  }
  for (let round = 0; round < 4; round++) {
    for (const device of devices) {
      await device.engine.sync(true);
      if (device.engine.snapshot().status === 'retrying') await mend(device);
      await restoreAll(device);
    }
  }
  const inStep = { status: 'synced', pending: 0, error: '', recoverable: [] };
  for (const device of devices) {
    expect(device.engine.snapshot()).toMatchObject(inStep);
    expect(await shownOn(device)).toEqual(await shownOn(one));
  }
  expect(ledger.losses(localEntities(await one.repository.read()))).toEqual([]);
  service.close();
}

it('loses nothing and ends alike, whatever two devices do and whatever happens to them', () =>
  runSeeds(simulate));
