import type { Readable } from './store';

export interface Published<Value> extends Readable<Value> {
  set(next: Value): void;
}

/** A value that the screens follow. */
export const createPublished = <Value>(initial: Value): Published<Value> => {
  const listeners = new Set<() => void>();
  let value = initial;
  return {
    snapshot: () => value,
    set(next) {
      value = next;
      for (const listener of [...listeners]) listener();
    },
    subscribe(listener) {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
  };
};
