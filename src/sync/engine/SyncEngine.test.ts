import { expect, it } from 'vitest';
import { day, event } from '@/core/testItems';
import { TestDevice } from '@/testing/sync/TestDevice';
import { openServiceInProcess } from '../../../service/inProcess';

it('brings an edit to the other device', async () => {
  const service = openServiceInProcess();
  const user = service.signUp();
  const one = new TestDevice(service);
  const two = new TestDevice(service);
  one.signIn(user);
  two.signIn(user);
  await one.engine.sync();
  await two.engine.sync();
  expect(one.engine.snapshot()).toMatchObject({ status: 'synced', pending: 0 });
  await one.repository.saveSchedule([event()]);
  one.files.set('file:///x.jpg', 'AAAA');
  await one.repository.transact((state) => {
    state.days = [day({ photoUri: 'file:///x.jpg' })];
  });
  await one.engine.sync();
  expect(one.engine.snapshot()).toMatchObject({ status: 'synced', pending: 0, error: '' });
  await two.engine.sync();
  const state = await two.repository.read();
  expect(state.events).toMatchObject([event()]);
  expect(state.days).toHaveLength(1);
  expect([...two.files.values()]).toEqual(['AAAA']);
  service.close();
});
