import type { OlderDays } from '../older/olderDays';
import type { OlderSchedule } from '../older/olderSchedule';
import { normalizeCategories } from '../records/categories';
import { type LocalState, newLocalState } from '../state/localState';

/** The first state of a device: what older versions of the app had stored, or nothing. */
export const firstLocalState = async (
  olderSchedule: Pick<OlderSchedule, 'readLegacyForSync'>,
  olderDays: Pick<OlderDays, 'loadDays'>,
  createId: () => string,
): Promise<LocalState> => {
  const older = await olderSchedule.readLegacyForSync();
  return {
    ...newLocalState(createId),
    initialized: { events: older.initialized, categories: older.categoriesInitialized },
    events: older.events,
    categories: normalizeCategories(older.categories),
    days: await olderDays.loadDays(),
    receipts: older.receipts,
    notificationsPending: older.notificationsPending,
  };
};
