/** Ends when its write chain has no more work queued; never fails. */
export type ResetDrain = () => Promise<unknown>;

const drains = new Set<ResetDrain>();

/** Makes a device reset wait for a write chain, until the returned function is called. */
export function registerResetDrain(drain: ResetDrain): () => void {
  drains.add(drain);
  return () => {
    drains.delete(drain);
  };
}

/**
 * The write chains of this moment. A reset takes them before it removes the screens and stores, which
 * unregister their own.
 */
export const captureResetDrains = (): ResetDrain[] => [...drains];
