import type { LongTexts } from '@/data';
import type * as keyValue from '@/platform/keyValue';
import { clearDeviceSettings } from '@/preferences';

type SettingsStore = Pick<typeof keyValue, 'allKeys' | 'removeItems' | 'removeItem'>;

/**
 * The last step of a device reset. What the assistant keeps holds the user's own words and proposals, so it goes before
 * the mark of the pending reset.
 */
export async function clearSettings(store: SettingsStore, texts: Pick<LongTexts, 'clear'>): Promise<void> {
  await texts.clear();
  await clearDeviceSettings(store);
}
