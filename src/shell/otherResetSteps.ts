import type { OtherResetSteps } from '@/account';
import * as keyValue from '@/platform/keyValue';
import { clearSettings } from './clearSettings';

/** What a device reset does besides the account's own steps. */
export const otherResetSteps: OtherResetSteps = {
  // Nothing is synchronised or scheduled on the phone yet.
  stopSync: async () => undefined,
  clearNotifications: async () => undefined,
  clearSettings: () => clearSettings(keyValue, { proposal: null, selected: {}, checks: {} }),
};
