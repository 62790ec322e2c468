import { locale } from '@/i18n';
import { replyCookie } from '@/platform/serviceFetch';
import { assertRequestActive, withRequestDeadline } from './requestDeadline';

/** The app's address scheme, by which the service knows that a request comes from the app. */
export const APP_ORIGIN = 'zolvi://';

const TIMEOUT_MS = 15_000;

export const COOKIE_KEY = 'wrenfold_auth_cookie';

export interface TextStore {
  getItem(key: string): string | null;
  setItem(key: string, value: string): void;
}

/** What the session service says when it refuses; a request that got no answer has neither code nor status. */
export interface SessionFailure {
  code?: string;
  status?: number;
  resendAvailableAt?: number;
}

export type SessionReply = { data: unknown } | { error: SessionFailure };

/** The `Cookie` header of a stored cookie entry, a JSON record of names and values. */
export function cookieHeader(stored: string | null): string {
  const cookies: unknown = JSON.parse(stored || '{}');
  return Object.entries(Object(cookies))
    .map(([name, value]) => `${name}=${value}`)
    .join('; ');
}

/** The entry with the cookies that a reply sets; phones hand over several as one text, with commas between them. */
function withCookies(stored: string | null, setCookies: string): string {
  const cookies = setCookies.split(/,(?=\s*[^\s=;,]+=)/).map((cookie) => {
    const [pair = ''] = cookie.trim().split(';');
    const split = pair.indexOf('=');
    return [pair.slice(0, split), pair.slice(split + 1)];
  });
  return JSON.stringify({ ...Object(JSON.parse(stored || '{}')), ...Object.fromEntries(cookies) });
}

async function failureOf(response: Response): Promise<SessionFailure> {
  const body: unknown = await response.json().catch(() => null); // an answer without a record has only its status
  const code: unknown = Reflect.get(Object(body), 'code');
  const resendAvailableAt: unknown = Reflect.get(Object(body), 'resendAvailableAt');
  return {
    status: response.status,
    ...(typeof code === 'string' && { code }),
    ...(typeof resendAvailableAt === 'number' && { resendAvailableAt }),
  };
}

interface SessionClientOptions {
  baseUrl: string;
  storage: TextStore;
  /** Ends every request of this client. */
  signal: AbortSignal;
  request: (url: string, options: RequestInit) => Promise<Response>;
}

/** Talks to the session service and keeps its cookie. */
export function createSessionClient({ baseUrl, storage, signal, request }: SessionClientOptions) {
  const cookie = (): string => cookieHeader(storage.getItem(COOKIE_KEY));

  const send = async (method: 'GET' | 'POST', path: string, body?: unknown): Promise<SessionReply> => {
    const exchange = async (own: AbortSignal): Promise<SessionReply> => {
      const response = await request(baseUrl + path, {
        method,
        headers: {
          'Accept-Language': locale,
          'Content-Type': 'application/json',
          Cookie: cookie(),
          Origin: APP_ORIGIN,
        },
        credentials: 'omit',
        signal: own,
        ...(body !== undefined && { body: JSON.stringify(body) }),
      });
      assertRequestActive(own);
      const setCookie = replyCookie(response);
      if (setCookie) storage.setItem(COOKIE_KEY, withCookies(storage.getItem(COOKIE_KEY), setCookie));
      if (!response.ok) return { error: await failureOf(response) };
      const text = await response.text();
      return { data: text ? JSON.parse(text) : null };
    };
    try {
      return await withRequestDeadline(exchange, TIMEOUT_MS, signal);
    } catch {
      // No answer came: the caller tells of the network.
      return { error: {} };
    }
  };

  return {
    cookie,
    post: (path: string, body: unknown) => send('POST', path, body),
    session: () => send('GET', '/session'),
  };
}
