import { useEffect, useState, useSyncExternalStore } from 'react';

/** The top-level sheets that are on their way out: another one opens only after them. */
export const createClosingSheets = () => {
  const closing = new Set<symbol>();
  const listeners = new Set<() => void>();
  const tell = () => {
    for (const listener of [...listeners]) listener();
  };
  return {
    join(id: symbol): void {
      if (closing.has(id)) return;
      closing.add(id);
      tell();
    },
    leave(id: symbol): void {
      if (closing.delete(id)) tell();
    },
    isAnyClosing: (): boolean => closing.size > 0,
    /** Whether a sheet other than this one is closing. */
    holdsOther: (id: symbol): boolean => closing.size > (closing.has(id) ? 1 : 0),
    subscribe(listener: () => void): () => void {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
  };
};

export type ClosingSheets = ReturnType<typeof createClosingSheets>;

export const closingSheets = createClosingSheets();

/** Longer than any sheet takes to leave. */
const LONGEST = 800;

/** Whether a sheet is on its way out. One that never arrives there counts for a moment only. */
export function useSheetClosing(): boolean {
  const { subscribe, isAnyClosing } = closingSheets;
  const closing = useSyncExternalStore(subscribe, isAnyClosing, isAnyClosing);
  const [overdue, setOverdue] = useState(false);
  useEffect(() => {
    if (!closing) return;
    const timer = setTimeout(() => setOverdue(true), LONGEST);
    return () => {
      clearTimeout(timer);
      setOverdue(false);
    };
  }, [closing]);
  return closing && !overdue;
}
