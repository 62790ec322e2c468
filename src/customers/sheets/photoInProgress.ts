import { getItem, removeItem, setItem } from '@/platform/keyValue';
import { accountController } from '@/session';

const KEY = 'wrenfold:customer-photo:v1';

const userId = (): string | null => accountController.getSnapshot().account?.user.id ?? null;

/** Lets a photo be picked for a customer. Whose it is outlasts the app, which Android may end meanwhile. */
export async function pickedFor<Photo>(customerId: string, pick: () => Promise<Photo>): Promise<Photo> {
  // Without the note, a photo is only lost if that happens.
  await setItem(KEY, JSON.stringify([userId(), customerId])).catch(() => undefined);
  try {
    return await pick();
  } finally {
    await removeItem(KEY).catch(() => undefined);
  }
}

/** The customer for whom the user was picking a photo when the app ended; told once. */
export async function interruptedCustomer(): Promise<string | null> {
  const note = await getItem(KEY);
  if (note === null) return null;
  await removeItem(KEY);
  const [owner, customerId]: unknown[] = JSON.parse(note);
  return owner === userId() && typeof customerId === 'string' ? customerId : null;
}
