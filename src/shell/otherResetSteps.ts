import type { OtherResetSteps } from '@/account';

/** What a device reset does besides the account's own steps. */
export const otherResetSteps: OtherResetSteps = {
  // Nothing is scheduled on the phone yet.
  clearNotifications: async () => undefined,
};
