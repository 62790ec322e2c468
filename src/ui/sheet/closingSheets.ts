import { useEffect, useState } from 'react';
import { createPublished, useStore } from '@/state';

/** The top-level sheets that are on their way out: another one opens only after them. */
export const createClosingSheets = () => {
  const closing = createPublished<ReadonlySet<symbol>>(new Set());
  const isClosing = (id: symbol): boolean => closing.snapshot().has(id);
  return {
    snapshot: closing.snapshot,
    subscribe: closing.subscribe,
    join(id: symbol): void {
      if (!isClosing(id)) closing.set(new Set([...closing.snapshot(), id]));
    },
    leave(id: symbol): void {
      if (isClosing(id)) closing.set(new Set([...closing.snapshot()].filter((other) => other !== id)));
    },
    /** Whether a sheet other than this one is closing. */
    holdsOther: (id: symbol): boolean => closing.snapshot().size > (isClosing(id) ? 1 : 0),
  };
};

export type ClosingSheets = ReturnType<typeof createClosingSheets>;

export const closingSheets = createClosingSheets();

/** Longer than any sheet takes to leave. */
const LONGEST = 800;

/** Whether a sheet is on its way out. One that never arrives there counts for a moment only. */
export function useSheetClosing(): boolean {
  const closing = useStore(closingSheets, ({ size }) => size > 0);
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
