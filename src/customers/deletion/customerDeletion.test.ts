import { afterEach, beforeEach, expect, it } from 'vitest';
import type { ScheduleItem } from '@/core';
import { event, reminder } from '@/core/testItems';
import { createCustomer, listCustomers } from '@/customerBook';
import type { ScheduleUpdate } from '@/data';
import { lostReply, openServiceUser, type ServiceUser } from '@/testing/serviceUser';
import { deleteEverywhere, finishDeletions } from './customerDeletion';

let user: ServiceUser;
let customerId: string;
let events: readonly ScheduleItem[];
const setEvents = async (update: ScheduleUpdate): Promise<void> => {
  events = update(events);
};
const ids = () => events.map(({ id }) => id);

beforeEach(async () => {
  user = openServiceUser();
  customerId = (await createCustomer({ name: '张阿姨' }, 'key')).id;
  events = [reminder({ customerId }), event({ customerId })];
});
afterEach(() => user.close());

const press = () => deleteEverywhere({ userId: user.userId, customerId, setEvents }, true);
const openTab = async () => finishDeletions({ userId: user.userId, setEvents }, await listCustomers());

it('a deletion whose reply was lost is finished by the next press', async () => {
  user.onReply = lostReply;
  await expect(press()).rejects.toThrow('网络连接失败');
  expect(ids()).toEqual(['reminder', 'event']);
  user.onReply = (reply) => reply;
  await press();
  expect(events).toEqual([event({ revision: 1 })]);
});

it('or by the next look at the customers, when the user gave up or the phone was switched off', async () => {
  user.onReply = lostReply;
  await expect(press()).rejects.toThrow();
  user.onReply = (reply) => reply;
  await openTab();
  expect(ids()).toEqual(['event']);
});

it('a customer who could not be deleted keeps the reminders', async () => {
  user.online = false;
  await expect(press()).rejects.toThrow('网络连接失败');
  user.online = true;
  await openTab();
  expect(ids()).toEqual(['reminder', 'event']);
});
