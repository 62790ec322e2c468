import { serviceFetch } from '@/platform/serviceFetch';
import { type AccountAccess, sameAccountAccess } from './accountAccess';
import { assertRequestActive } from './requestDeadline';
import { apiBaseUrl } from './serviceAddresses';

export interface ServiceRequest {
  method: 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';
  /** Below the API's address, such as "/customers". */
  path: string;
  /** Sent as JSON. */
  body?: unknown;
  headers?: Readonly<Record<string, string>>;
  signal?: AbortSignal;
}

export interface ServiceReply {
  ok: boolean;
  status: number;
  /** The JSON of the reply; undefined for an empty body or another one. */
  body: unknown;
  /** Why the body could not be read. */
  bodyError?: unknown;
}

/** Another user, or the same one after a new sign-in, has taken the place of the one who asked. */
export class AccountChangedError extends Error {
  constructor() {
    super('ACCOUNT_CHANGED');
    this.name = 'AccountChangedError';
  }
}

type Send = (url: string, options: RequestInit) => Promise<Response>;

const readBody = async (response: Response): Promise<Pick<ServiceReply, 'body' | 'bodyError'>> => {
  if (response.status === 204) return { body: undefined };
  try {
    return { body: await response.json() };
  } catch (bodyError) {
    return { body: undefined, bodyError };
  }
};

/** Whether an id in a path, which may come from a link, would lead the request to another address. */
const leadsElsewhere = (path: string): boolean => /\/\.\.?(?=[/?]|$)/.test(path);

export const createServiceRequest =
  (send: Send) =>
  async (access: AccountAccess, request: ServiceRequest): Promise<ServiceReply> => {
    const { method, path, body, headers, signal } = request;
    const { captured, requestOptions } = access;
    const assertCurrent = (): void => {
      assertRequestActive(signal);
      if (!sameAccountAccess(captured)) throw new AccountChangedError();
    };
    assertRequestActive(signal);
    if (leadsElsewhere(path)) return { ok: false, status: 404, body: undefined };
    const response = await send(`${apiBaseUrl}${path}`, {
      ...requestOptions,
      method,
      headers: {
        ...Object(requestOptions.headers),
        ...headers,
        ...(body !== undefined && { 'Content-Type': 'application/json' }),
      },
      ...(body !== undefined && { body: JSON.stringify(body) }),
      signal,
    });
    assertCurrent();
    const read = await readBody(response);
    assertCurrent();
    return { ok: response.ok, status: response.status, ...read };
  };

/**
 * The one way to the service for everything but signing in. It takes what `accountRequestAccess` gave, and fails with
 * the reason of an abort, with `AccountChangedError`, or with the network's own error; any reply is a result.
 */
export const serviceRequest = createServiceRequest(serviceFetch);
