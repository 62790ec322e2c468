/** What a failure says, or the given text when it says nothing. */
export const failureText = (failure: unknown, fallback: string): string =>
  (failure instanceof Error && failure.message) || fallback;
