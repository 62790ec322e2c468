/** What an idle callback is told about the time it has; other callbacks are told nothing. */
export type Deadline = Pick<IdleDeadline, 'didTimeout' | 'timeRemaining'>;

/** Runs a function once the thread has nothing better to do, soon in any case; gives the way to cancel it. */
export function whenIdle(run: (deadline?: Deadline) => void): () => void {
  if (typeof requestIdleCallback === 'function') {
    const id = requestIdleCallback(run, { timeout: 100 });
    return () => cancelIdleCallback(id);
  }
  if (typeof setImmediate === 'function') {
    const id = setImmediate(run);
    return () => clearImmediate(id);
  }
  const id = setTimeout(run, 0);
  return () => clearTimeout(id);
}
