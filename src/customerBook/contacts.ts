import { isRefusal } from '@/data/schemas';
import { randomUUID } from '@/platform/identity';
import * as keyValue from '@/platform/keyValue';
import { currentAccountAccess } from '@/session';
import { apiRequest } from './apiRequest';
import { customerPath } from './customerClient';
import { customersChanged } from './customersVersion';

interface Contact {
  customerId: string;
  at: string;
  isTakenBack: boolean;
}

const TAKEN_BACK = 'taken-back';

/** What the service has yet to hear of contacts waits here. */
const waitingPrefix = (userId: string): string => `wrenfold:contact:v1:${userId}:`;

function readContact(text: string | null): Contact | null {
  const [customerId, at, more] = (text ?? '').split(' ');
  return customerId && at ? { customerId, at, isTakenBack: more === TAKEN_BACK } : null;
}

/** What the service refuses for good, as when the customer is gone, need not be sent again. */
const isFinal = (error: unknown): boolean => isRefusal(error, 'CUSTOMER_NOT_FOUND', 'INVALID_INPUT');

/** Whether the service has answered; otherwise the contact stays for the next try. */
async function send(storedKey: string, { customerId, at, isTakenBack }: Contact): Promise<boolean> {
  const path = `${customerPath(customerId)}/contacted`;
  try {
    if (isTakenBack) await apiRequest('DELETE', `${path}/${encodeURIComponent(at)}`);
    else await apiRequest('POST', path, { body: { at } });
  } catch (error) {
    if (!isFinal(error)) return false;
  }
  // The service knows a contact by its time: sent once more, or in another order, it changes nothing.
  await keyValue.removeItem(storedKey).catch(() => undefined);
  return true;
}

/** Sends the contacts of which the service hasn't heard yet. */
export async function sendWaitingContacts(): Promise<void> {
  const userId = currentAccountAccess().account?.user.id;
  if (!userId) return;
  const keys = (await keyValue.allKeys()).filter((key) => key.startsWith(waitingPrefix(userId)));
  let isNews = false;
  for (const key of keys) {
    const contact = readContact(await keyValue.getItem(key));
    if (currentAccountAccess().account?.user.id !== userId) return;
    if (contact && (await send(key, contact))) isNews = true;
  }
  if (isNews) customersChanged();
}

async function tell(contact: Contact): Promise<void> {
  const userId = currentAccountAccess().account?.user.id;
  if (!userId) return;
  const { customerId, at, isTakenBack } = contact;
  const key = waitingPrefix(userId) + randomUUID();
  const text = [customerId, at, ...(isTakenBack ? [TAKEN_BACK] : [])].join(' ');
  // Without the note only a failing request loses the contact.
  await keyValue.setItem(key, text).catch(() => undefined);
  if (await send(key, contact)) customersChanged();
}

/** Tells the service that the user was in touch with a customer, now or as soon as it can be reached. */
export const markContacted = (customerId: string, at: string): Promise<void> =>
  tell({ customerId, at, isTakenBack: false });

/** Tells the service that the user was not in touch with a customer after all; `at` is the time that it was told. */
export const takeBackContact = (customerId: string, at: string): Promise<void> =>
  tell({ customerId, at, isTakenBack: true });
