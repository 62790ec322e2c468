import type { ResetDrain } from './resetDrains';

/** Holds a value while a reset has been started and not finished. */
export const deviceResetKey = 'wrenfold:debug-reset:pending:v1';

/** What a reset does, in this order. Every step must be safe to run again on a partly reset device. */
export interface ResetSteps {
  beginReset(): Promise<void>;
  signOut(): Promise<void>;
  stopSync(): Promise<void>;
  pendingWrites: readonly ResetDrain[];
  resetRepository(): Promise<void>;
  clearDeviceFiles(): Promise<void>;
  clearNotifications(): Promise<void>;
  clearSettings(): Promise<void>;
}

/** Runs the steps one after another; the first that fails ends the run and leaves the reset pending. */
export async function resetDevice(steps: ResetSteps): Promise<void> {
  await steps.beginReset();
  await steps.signOut();
  await steps.stopSync();
  await Promise.all(steps.pendingWrites.map((drain) => drain()));
  await steps.resetRepository();
  await steps.clearDeviceFiles();
  await steps.clearNotifications();
  await steps.clearSettings();
}

interface SettingsStore {
  allKeys(): Promise<readonly string[]>;
  removeItems(keys: readonly string[]): Promise<void>;
  removeItem(key: string): Promise<void>;
}

const KEPT_KEYS = ['wrenfold:local:v1', deviceResetKey];

/** Removes the app's device settings, and the mark of the pending reset as the very last. */
export async function clearDeviceSettings({
  allKeys,
  removeItems,
  removeItem,
}: SettingsStore): Promise<void> {
  const keys = await allKeys();
  await removeItems(keys.filter((key) => key.startsWith('wrenfold:') && !KEPT_KEYS.includes(key)));
  await removeItem(deviceResetKey);
}
