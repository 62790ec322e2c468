import { useState } from 'react';

/** The first entries of a list, and all of them once the user asks for the hidden ones. */
export function useShortList<Entry>(all: readonly Entry[], most: number) {
  const [showsAll, setShowsAll] = useState(false);
  const shown = showsAll ? all : all.slice(0, most);
  return { shown, hidden: all.length - shown.length, showAll: () => setShowsAll(true) };
}
