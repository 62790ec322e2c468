import type { RefusalCode } from '@/data/schemas/refusals';

interface ErrorDetails {
  message?: string;
  /** In epoch milliseconds. */
  resendAvailableAt?: number;
}

/** A refusal that the app understands by its code. What the call wrote is undone. */
export class ServiceError extends Error {
  constructor(
    readonly status: number,
    readonly code: RefusalCode,
    readonly details: ErrorDetails = {},
  ) {
    super(code);
  }
}

/** A refusal whose call still keeps what it wrote, such as the count of wrong codes. */
export class CountedRefusal extends ServiceError {}
