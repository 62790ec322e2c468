import { createPublished, type Readable } from '@/state';

const version = createPublished(0);

/** Rises with every change of the customer book; what shows customers then loads them again. */
export const customersVersion: Readable<number> = {
  snapshot: version.snapshot,
  subscribe: version.subscribe,
};

export const customersChanged = (): void => version.set(version.snapshot() + 1);
