/** A phone's back key goes through the router, which asks the pages itself. */
export const holdBrowserBack = (_isCurrent: () => boolean, _ask: (leave: () => void) => void) => () =>
  undefined;
