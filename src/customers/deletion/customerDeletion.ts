import { deleteCustomer } from '@/customerBook';
import type { ScheduleView } from '@/data';
import { isRefusal } from '@/data/schemas';
import { forgetCustomer } from '../followUps/customerItems';
import { unfinishedDeletions } from './unfinishedDeletions';

interface Deletion {
  userId: string;
  customerId: string;
  setEvents: ScheduleView['setEvents'];
}

const forget = async ({ userId, customerId, setEvents }: Deletion): Promise<void> => {
  await setEvents((items) => forgetCustomer(items, customerId).events);
  await unfinishedDeletions.end(userId, customerId);
};

/** Deletes a customer on the service and then from the schedule, if that knows the customer. */
export async function deleteEverywhere(deletion: Deletion, isInSchedule: boolean): Promise<void> {
  const { userId, customerId } = deletion;
  if (isInSchedule) {
    // Without the note only a phone that is switched off right now would leave reminders behind.
    await unfinishedDeletions.begin(userId, customerId).catch(() => undefined);
  }
  try {
    await deleteCustomer(customerId);
  } catch (error) {
    // Gone already: an earlier try got no reply, or another device was first.
    if (!isRefusal(error, 'CUSTOMER_NOT_FOUND')) throw error;
  }
  if (isInSchedule) await forget(deletion);
}

/** Finishes deletions of which only the service's part was done, by the list of the customers that there are. */
export async function finishDeletions(
  { userId, setEvents }: Omit<Deletion, 'customerId'>,
  customers: readonly { id: string }[],
): Promise<void> {
  const left = await unfinishedDeletions.list(userId);
  const known = new Set(left.length > 0 ? customers.map(({ id }) => id) : []);
  for (const customerId of left) {
    if (!known.has(customerId)) await forget({ userId, customerId, setEvents });
  }
}
