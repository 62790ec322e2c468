import { useEffect, useState } from 'react';

/** The second tap of a double one comes within so many milliseconds. */
const DOUBLE_TAP = 250;

/**
 * Whether what has come onto the screen takes taps: not the second one of the double tap that opened it. It stays so on
 * the way out, until `left` is called.
 */
export const useArrival = (open: boolean, startsThere = false) => {
  const [arrived, setArrived] = useState(startsThere);
  useEffect(() => {
    if (!open) return;
    const timer = setTimeout(() => setArrived(true), DOUBLE_TAP);
    return () => clearTimeout(timer);
  }, [open]);
  return { arrived, left: () => setArrived(false) };
};
