/** Whether the choice between the device's and the account's data must not be left now. */
export const accountChoiceLocked = (busy: boolean, syncStatus: string): boolean =>
  busy || syncStatus === 'syncing';

/** Whether the account sheet skips its welcome. */
export const opensOnEmail = (firstRun: boolean, initial: string): boolean =>
  !firstRun && (initial === 'signin' || initial === 'signup');
