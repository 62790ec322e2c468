import type * as keyValue from '@/platform/keyValue';
import { clearDeviceSettings } from '@/preferences';

type SettingsStore = Pick<typeof keyValue, 'allKeys' | 'setItem' | 'removeItems' | 'removeItem'>;

const REVIEW_KEYS = 'zolvi:chat:review:';
const emptyReview = { proposal: null, selected: {}, checks: {} };

/**
 * The last step of a device reset. The keys of the assistant's reviews outlive it, but each holds a whole proposal
 * with the user's data, so the empty review takes its place first.
 */
export async function clearSettings(store: SettingsStore): Promise<void> {
  const keys = await store.allKeys();
  const reviews = keys.filter((key) => key.startsWith(REVIEW_KEYS));
  await Promise.all(reviews.map((key) => store.setItem(key, JSON.stringify(emptyReview))));
  await clearDeviceSettings(store);
}
