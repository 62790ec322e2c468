/** A request that the service refused, or whose reply can't be used. The message is the bare code. */
export class CloudRequestError extends Error {
  override name = 'CloudRequestError';

  constructor(
    readonly code: string,
    /** The reply's HTTP status; 0 when the failure did not come with one. */
    readonly status = 0,
  ) {
    super(code);
  }
}
