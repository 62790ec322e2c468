/** Runs tasks one after another, in the order in which they came. A failed one does not stop those behind it. */
export const createQueue = () => {
  let tail: Promise<void> = Promise.resolve();
  return {
    run<R>(task: () => Promise<R>): Promise<R> {
      const result = tail.then(task);
      tail = result.then(
        () => undefined,
        () => undefined, // the caller of the task gets its failure
      );
      return result;
    },
    /** Ends when every task queued so far has settled; never fails. */
    settled: (): Promise<void> => tail,
  };
};

export type Queue = ReturnType<typeof createQueue>;
