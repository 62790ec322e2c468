/**
 * Keeps the browser's back button from leaving a page unasked: the router follows it without asking its pages.
 * The address is put back at once, and `ask` gets what goes back after all.
 */
export function holdBrowserBack(isCurrent: () => boolean, ask: (leave: () => void) => void): () => void {
  const ownAddress = window.location.href;
  let isReturning = false;
  let isLeaving = false;

  const onMove = (event: PopStateEvent): void => {
    if (isReturning) {
      isReturning = false;
      event.stopImmediatePropagation();
      return;
    }
    if (isLeaving || !isCurrent() || window.location.href === ownAddress) return;
    event.stopImmediatePropagation();
    isReturning = true;
    window.history.forward();
    ask(() => {
      isLeaving = true;
      window.history.back();
    });
  };
  // Before the router's own listener.
  window.addEventListener('popstate', onMove, { capture: true });
  return () => window.removeEventListener('popstate', onMove, { capture: true });
}
