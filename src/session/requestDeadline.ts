const namedError = (name: string, message: string): Error => Object.assign(new Error(message), { name });

/** Whether a request failed because its reply took too long. */
export const isRequestTimeout = (failure: unknown): boolean =>
  failure instanceof Error && failure.name === 'TimeoutError';

const cancelled = (): Error => namedError('AbortError', 'Request cancelled.');

// Phones may lack the reason of an abort.
const reasonOf = (signal: AbortSignal): unknown => signal.reason ?? cancelled();

/** Throws when the signal is aborted. */
export function assertRequestActive(signal?: AbortSignal): void {
  if (signal?.aborted) throw reasonOf(signal);
}

/**
 * The task's result, or a failure when it takes too long or the caller's signal is aborted; the task's own signal is
 * aborted then.
 */
export async function withRequestDeadline<Result>(
  task: (signal: AbortSignal) => Promise<Result>,
  milliseconds: number,
  signal?: AbortSignal,
): Promise<Result> {
  assertRequestActive(signal);
  const own = new AbortController();
  return new Promise<Result>((resolve, reject) => {
    const end = (): void => {
      clearTimeout(timer);
      signal?.removeEventListener('abort', cancel);
    };
    // The failure settles first, so that the caller sees it and not the task's reaction.
    const fail = (reason: unknown): void => {
      end();
      reject(reason);
      own.abort(reason);
    };
    const cancel = (): void => fail(signal ? reasonOf(signal) : cancelled());
    const timer = setTimeout(() => fail(namedError('TimeoutError', 'Request timed out.')), milliseconds);
    signal?.addEventListener('abort', cancel);
    task(own.signal).then(
      (result) => {
        end();
        resolve(result);
      },
      (error) => {
        end();
        reject(error);
      },
    );
  });
}
