import { randomUUID } from 'node:crypto';
import { expect, it } from 'vitest';
import { createCategoryStore } from '@/data/stores/categoryStore';
import { TestDevice, type TestUser } from '@/testing/sync/TestDevice';
import { openServiceInProcess } from '../../service/inProcess';

/** A phone whose user has just signed in and gets the first categories, which are not sent yet. */
async function signIn(device: TestDevice, user: TestUser) {
  device.signIn(user);
  await device.engine.sync(true);
  const store = createCategoryStore(device.repository, randomUUID, false);
  store.start();
  await store.drained();
  await store.snapshot().initializePresets(['zolvi']);
  return store.snapshot();
}

it('gives an account its first categories once, though two phones make them', async () => {
  const service = openServiceInProcess();
  const user = service.signUp();
  const [phone, late] = [new TestDevice(service), new TestDevice(service)];
  const [commands, lateCommands] = [await signIn(phone, user), await signIn(late, user)];
  const categoriesOf = async (device: TestDevice) => {
    await device.engine.sync(true);
    expect(device.engine.snapshot().recoverable).toEqual([]);
    return (await device.repository.read()).categories;
  };
  const [renamed, removed] = await categoriesOf(phone);
  await commands.updateCategory(renamed?.id ?? '', { name: '回访' });
  await commands.removeCategory(removed?.id ?? '');

  const categories = await categoriesOf(phone);
  expect(categories).toHaveLength(4);
  expect(categories).toContainEqual({ ...renamed, name: '回访' });
  expect(await categoriesOf(late)).toEqual(categories);

  // Whoever deletes them all gets them anew.
  for (const { id } of categories) await lateCommands.removeCategory(id);
  await categoriesOf(late);
  await lateCommands.initializePresets(['zolvi']);
  expect(await categoriesOf(late)).toHaveLength(5);
  service.close();
});
