/** A value that the screens follow: `snapshot` stays the same object until the next `set`. */
export const createPublished = <T>(initial: T) => {
  const listeners = new Set<() => void>();
  let value = initial;
  return {
    snapshot: (): T => value,
    set(next: T): void {
      value = next;
      for (const listener of [...listeners]) listener();
    },
    subscribe(listener: () => void): () => void {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
  };
};
