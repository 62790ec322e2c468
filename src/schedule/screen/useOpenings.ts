import { useState } from 'react';

/** How often something was opened: the key of a sheet whose last opening may still be leaving. */
export function useOpenings(isOpen: boolean): number {
  const [last, setLast] = useState({ isOpen, openings: 0 });
  if (last.isOpen !== isOpen) setLast({ isOpen, openings: last.openings + (isOpen ? 1 : 0) });
  return last.openings;
}
