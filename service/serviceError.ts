/** A refusal that the app understands by its code. */
export class ServiceError extends Error {
  constructor(
    readonly status: number,
    readonly code: string,
    readonly details: { message?: string; resetAt?: string; resendAvailableAt?: string } = {},
  ) {
    super(code);
  }
}
