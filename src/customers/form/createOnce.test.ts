import { afterEach, beforeEach, expect, it } from 'vitest';
import { listCustomers } from '@/customerBook';
import { lostReply, openServiceUser, type ServiceUser } from '@/testing/serviceUser';
import { createOnce } from './createOnce';
import { noValues } from './formValues';

let user: ServiceUser;
beforeEach(() => {
  user = openServiceUser();
});
afterEach(() => user.close());

it('what was typed after a lost reply reaches the customer that the first attempt made', async () => {
  let keys = 0;
  const save = createOnce(() => `key ${keys++}`);
  // Refused: the next attempt may say something else altogether.
  await expect(save({ ...noValues, name: '张'.repeat(21) })).rejects.toMatchObject({ code: 'INVALID_INPUT' });
  user.onReply = lostReply;
  await expect(save({ ...noValues, name: '张阿姨' })).rejects.toThrow('网络连接失败');
  user.onReply = (reply) => reply;
  expect(await save({ ...noValues, name: '张阿姨', region: '朝阳' })).toMatchObject({ region: '朝阳' });
  expect(await listCustomers()).toMatchObject([{ name: '张阿姨', region: '朝阳' }]);
});
