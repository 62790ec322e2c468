import { createPublished } from '@/state';

/** True while another window of this browser has the app's data. */
export const openElsewhere = createPublished(false);

let only: Promise<void> | undefined;

/** Two windows can't share the browser's database files: a second one waits here until the first is closed. */
export const becomeOnlyWindow = (): Promise<void> => {
  only ??= new Promise((resolve, reject) => {
    const heldUntilClosed = (): Promise<never> => {
      openElsewhere.set(false);
      resolve();
      return new Promise(() => undefined);
    };
    navigator.locks
      .request('wrenfold:sqlite', { ifAvailable: true }, (lock) => {
        if (lock) return heldUntilClosed();
        openElsewhere.set(true);
        return navigator.locks.request('wrenfold:sqlite', heldUntilClosed);
      })
      .catch(reject);
  });
  return only;
};
