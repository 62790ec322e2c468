import type { IncomingMessage } from 'node:http';
import { ServiceError } from './serviceError';

const MEBIBYTE = 1024 * 1024;

/** A whole account with its photos travels in one request. */
export const LARGEST_BODY = 64 * MEBIBYTE;

const header = (request: IncomingMessage, name: string): string | undefined => {
  const value = request.headers[name];
  return Array.isArray(value) ? value[0] : value;
};

/** The origin that the app names itself by. */
const APP_ORIGIN = 'zolvi://';

/** What a request says of its sender. */
export interface Credentials {
  cookies: string | undefined;
  /** Whether the app itself sent it, and no other page in the browser. */
  fromApp: boolean;
  /** The browser build can neither set nor read cookie headers and uses names of its own. */
  fromBrowserBuild: boolean;
}

export function credentialsOf(request: IncomingMessage): Credentials {
  // Browsers set this header themselves: no page of another origin can claim to be the build served here.
  const fromBrowserBuild = header(request, 'sec-fetch-site') === 'same-origin';
  const prefix = fromBrowserBuild ? 'x-wrenfold-' : '';
  return {
    cookies: header(request, `${prefix}cookie`),
    fromApp: header(request, `${prefix}origin`) === APP_ORIGIN,
    fromBrowserBuild,
  };
}

/** The JSON body of a request, or undefined for an empty one. */
export async function readJson(request: IncomingMessage): Promise<unknown> {
  const tooLarge = () => new ServiceError(413, 'BODY_TOO_LARGE');
  if (Number(header(request, 'content-length')) > LARGEST_BODY) throw tooLarge();
  const chunks: Buffer[] = [];
  let size = 0;
  for await (const chunk of request) {
    const bytes = Buffer.from(chunk);
    size += bytes.length;
    if (size > LARGEST_BODY) throw tooLarge();
    chunks.push(bytes);
  }
  if (size === 0) return undefined;
  try {
    return JSON.parse(Buffer.concat(chunks).toString('utf8'));
  } catch {
    throw new ServiceError(400, 'INVALID_JSON');
  }
}
