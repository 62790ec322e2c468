import { useDeferredValue } from 'react';

/** More than any window shows before it is scrolled. */
const FIRST = 12;

/** The rows that a list opens with once it is ready; the others follow without keeping anyone waiting. */
export function useFirstRows<Row>(rows: readonly Row[], ready = true): readonly Row[] {
  const isOpen = useDeferredValue(ready, false);
  return isOpen ? rows : rows.slice(0, FIRST);
}
