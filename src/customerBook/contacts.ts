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
}

/** Contacts wait here for the service, each under a key by which it is counted only once. */
const waitingPrefix = (userId: string): string => `wrenfold:contact:v1:${userId}:`;

function readContact(text: string | null): Contact | null {
  const [customerId, at] = (text ?? '').split(' ');
  return customerId && at ? { customerId, at } : null;
}

/** What the service refuses for good, as when the customer is gone, need not be sent again. */
const isFinal = (error: unknown): boolean => isRefusal(error, 'CUSTOMER_NOT_FOUND', 'INVALID_INPUT');

/** Whether the service has answered; otherwise the contact stays for the next try. */
async function send(storedKey: string, { customerId, at }: Contact): Promise<boolean> {
  try {
    const onceKey = storedKey.split(':').at(-1);
    await apiRequest('POST', `${customerPath(customerId)}/contacted`, { body: { at }, onceKey });
  } catch (error) {
    if (!isFinal(error)) return false;
  }
  // Sent once more, it would count only once.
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

/** Tells the service that the user was in touch with a customer, now or as soon as it can be reached. */
export async function markContacted(customerId: string, at: string): Promise<void> {
  const userId = currentAccountAccess().account?.user.id;
  if (!userId) return;
  const key = waitingPrefix(userId) + randomUUID();
  // Without the note only a failing request loses the contact.
  await keyValue.setItem(key, `${customerId} ${at}`).catch(() => undefined);
  if (await send(key, { customerId, at })) customersChanged();
}
