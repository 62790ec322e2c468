import type { OlderDays } from '../older/olderDays';
import type { OlderSchedule } from '../older/olderSchedule';
import { storedList } from '../older/storedJson';
import { type LocalState, newLocalState } from '../state/localState';
import { readRecoverableCategories } from '../state/recoverableLists';

/** The first state of a device: what older versions of the app had stored, or nothing. */
export const firstLocalState = async (
  olderSchedule: Pick<OlderSchedule, 'readLegacyForSync'>,
  olderDays: Pick<OlderDays, 'loadRecoverableDays'>,
  createId: () => string,
): Promise<LocalState> => {
  const older = await olderSchedule.readLegacyForSync();
  const unreadable = [...older.unreadable];
  return {
    ...newLocalState(createId),
    initialized: { events: older.initialized, categories: older.categoriesInitialized },
    events: older.events,
    categories: readRecoverableCategories(storedList(older.categories), unreadable),
    days: await olderDays.loadRecoverableDays(unreadable),
    receipts: older.receipts,
    notificationsPending: older.notificationsPending,
    unreadable,
  };
};
