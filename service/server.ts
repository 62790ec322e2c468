import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http';
import { ZodError, type ZodType } from 'zod';
import { accountCalls } from './accounts';
import { serveBrowserBuild } from './browserBuild';
import type { Call, CallContext } from './calls';
import type { ServiceDatabase } from './database';
import { emailCalls } from './emailCodes';
import { installCalls } from './installs';
import { phoneCalls } from './phoneSignIn';
import { credentialsOf, readJson } from './requests';
import { CountedRefusal, ServiceError } from './serviceError';
import { sessionToken, sessionUser } from './sessions';

const calls: Call[] = [...phoneCalls, ...emailCalls, ...accountCalls, ...installCalls];

interface Match {
  call: Call;
  params: Record<string, string>;
}

/** The values of a pattern's named parts in a path, or undefined when the path has another shape. */
function matchPath(pattern: string, path: string): Record<string, string> | undefined {
  const names = pattern.split('/');
  const parts = path.split('/');
  if (names.length !== parts.length) return undefined;
  const params: Record<string, string> = {};
  for (const [index, name] of names.entries()) {
    const part = parts[index] ?? '';
    if (!name.startsWith(':')) {
      if (name !== part) return undefined;
    } else {
      try {
        params[name.slice(1)] = decodeURIComponent(part);
      } catch {
        return undefined;
      }
    }
  }
  return params;
}

function findCall(method: string | undefined, path: string): Match {
  for (const call of calls) {
    const params = call.method === method ? matchPath(call.path, path) : undefined;
    if (params) return { call, params };
  }
  throw new ServiceError(404, 'NOT_FOUND');
}

function parseBody<Value>(schema: ZodType<Value>, body: unknown): Value {
  const result = schema.safeParse(body);
  if (!result.success) throw new ServiceError(400, 'INVALID_INPUT');
  return result.data;
}

interface Answer {
  body: unknown;
  cookies: string[];
}

function answerCall(
  database: ServiceDatabase,
  { call, params }: Match,
  query: URLSearchParams,
  body: unknown,
  token: string | undefined,
): Answer {
  const cookies: string[] = [];
  const context: CallContext = {
    database,
    now: new Date(),
    body: (schema) => parseBody(schema, body),
    params,
    query,
    sessionToken: token,
    setCookie: (cookie) => cookies.push(cookie),
  };
  const answer = (): unknown => {
    if (call.access === 'open') return call.answer(context);
    const userId = sessionUser(database, token, context.now);
    if (!userId) throw new ServiceError(401, 'AUTH_REQUIRED');
    return call.answer({ ...context, userId });
  };
  const result = database.transaction(() => {
    try {
      return answer();
    } catch (error) {
      if (error instanceof CountedRefusal) return error;
      throw error;
    }
  });
  if (result instanceof CountedRefusal) throw result;
  return { body: result, cookies };
}

function sendJson(response: ServerResponse, status: number, body: unknown): void {
  if (body === undefined) {
    response.writeHead(status).end();
    return;
  }
  response.writeHead(status, { 'content-type': 'application/json; charset=utf-8' }).end(JSON.stringify(body));
}

function sendFailure(response: ServerResponse, error: unknown): void {
  if (error instanceof ServiceError) {
    sendJson(response, error.status, { code: error.code, ...error.details });
    return;
  }
  // Faults of the database and of the schemas name fields, never what a user sent.
  console.error(error instanceof ZodError ? `A reply breaks its own rule: ${error.message}` : error);
  sendJson(response, 500, { code: 'INTERNAL_ERROR' });
}

async function handleCall(
  database: ServiceDatabase,
  url: URL,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  response.setHeader('cache-control', 'no-store');
  try {
    const match = findCall(request.method, url.pathname);
    const { cookies, fromApp, fromBrowserBuild } = credentialsOf(request);
    // Another page in the browser could use up somebody's tries to sign in, or have codes sent.
    if (!fromApp && url.pathname.startsWith('/api/auth/')) throw new ServiceError(403, 'ORIGIN_REFUSED');
    // Without the app's own mark a session counts for nothing, so that no other page can use it.
    const token = fromApp ? sessionToken(cookies) : undefined;
    const body = await readJson(request);
    const answer = answerCall(database, match, url.searchParams, body, token);
    if (answer.cookies.length > 0) {
      response.setHeader(fromBrowserBuild ? 'x-wrenfold-set-cookie' : 'set-cookie', answer.cookies);
    }
    sendJson(response, answer.body === undefined ? 204 : 200, answer.body);
  } catch (error) {
    sendFailure(response, error);
  }
}

/** The service: the API, and the app's browser build from the same origin. */
export const createService = (database: ServiceDatabase, browserBuild: string): Server =>
  createServer((request, response) => {
    const handle = async (): Promise<void> => {
      // Joined and not resolved: a path of "//" would be read as the name of a host.
      const url = new URL(`http://localhost${request.url}`);
      if (url.pathname.startsWith('/api/')) await handleCall(database, url, request, response);
      else await serveBrowserBuild(browserBuild, url.pathname, response);
    };
    handle().catch((error) => {
      console.error(error);
      response.destroy();
    });
  });
