interface StaleChange extends Error {
  stale: true;
}

/** The error of a write that would overwrite what changed since its caller read it. */
export const staleChange = (message: string): StaleChange =>
  Object.assign(new Error(message), { stale: true as const });

/** Whether a write failed because the data changed meanwhile; the schedule core says so in its sentences alone. */
export const isStaleChange = (error: unknown): error is Error =>
  error instanceof Error &&
  (('stale' in error && error.stale === true) || /changed|no longer exists/.test(error.message));
