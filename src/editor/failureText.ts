import { ZodError } from 'zod';

/** What a failure says, or the given text when it says nothing that a person could read. */
export const failureText = (failure: unknown, fallback: string): string =>
  (failure instanceof Error && !(failure instanceof ZodError) && failure.message) || fallback;
