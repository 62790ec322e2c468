import type { OtherResetSteps } from '@/account';

/** What a device reset does besides the account's own steps. */
export const otherResetSteps: OtherResetSteps = {
  // Nothing is synchronised or scheduled on the phone yet.
  stopSync: async () => undefined,
  clearNotifications: async () => undefined,
};
