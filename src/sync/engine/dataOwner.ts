import { heldBatches, type LocalState, type SharedState } from '@/data';
import type { SyncTools, UserAccess } from './syncTools';

export const countUnsent = ({ outbox }: Pick<SharedState, 'outbox'>): number =>
  outbox.reduce((count, { operations }) => count + operations.length, 0);

/** The events, reminders and days on the device. */
export const countContent = ({ events, days }: Pick<SharedState, 'events' | 'days'>): number =>
  events.length + days.length;

/** Whether somebody else's data are here, so that only the user can say what becomes of them. */
export function holdsOthersData(state: SharedState, userId: string): boolean {
  const { sourceOwnerId, outbox, unreadable } = state;
  if (sourceOwnerId === null || sourceOwnerId === userId) return false;
  // Where everything was deleted, the deletions may still have to be sent.
  const isUnsent = outbox.some(({ ownerId }) => ownerId === sourceOwnerId);
  return countContent(state) > 0 || isUnsent || heldBatches(unreadable, sourceOwnerId).length > 0;
}

/** Whether nothing on the device is anybody's: neither data nor changes. */
function isFree(state: SharedState, userId: string): boolean {
  if (state.sourceOwnerId !== null) return state.sourceOwnerId !== userId && !holdsOthersData(state, userId);
  const { categories, outbox, unreadable } = state;
  return countContent(state) + categories.length + outbox.length + unreadable.length === 0;
}

/**
 * Makes the device the user's own where it holds nothing of others, so that what is written before the first sync needs
 * no question. An import that another user broke off ends here: the device still has all of its data.
 */
function claimDevice(state: LocalState, before: SharedState, userId: string): void {
  const { import: pending } = before;
  if (pending && pending.targetId !== userId) state.import = null;
  if (pending?.targetId === userId || !isFree(before, userId)) return;
  state.sourceOwnerId = userId;
  if (before.sourceOwnerId === null) return;
  state.binding = null;
  state.categories = [];
  state.outbox = [];
  state.baseline = {};
  state.heldCloud = {};
  state.conflicts = [];
}

/** The device's state once it is settled whose it is, as far as that needs no question. */
export async function ownState(tools: SyncTools, access: UserAccess): Promise<SharedState> {
  const state = await tools.read(access);
  if (state.sourceOwnerId === access.userId && !state.import) return state;
  await tools.transaction(access, (next, before) => claimDevice(next, before, access.userId));
  return tools.read(access);
}
