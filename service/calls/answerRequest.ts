import { ZodError } from 'zod';
import { sessionToken, sessionUser } from '../accounts/sessions';
import type { ServiceDatabase } from '../database/database';
import type { Call, Step, UserContext } from './call';
import { credentialsOf, type Headers, headerOf } from './credentials';
import { findCall } from './findCall';
import { CountedRefusal, ServiceError } from './serviceError';

export interface ServiceRequest {
  method: string;
  /** With its query, such as "/api/v1/customers?q=li". */
  path: string;
  headers: Headers;
  /** The body's JSON, or undefined for an empty one; a body of more bytes is refused. */
  readBody(mostBytes: number): Promise<unknown>;
}

export interface ServiceReply {
  status: number;
  headers: Record<string, string | string[]>;
  /** Sent as JSON; nothing makes an empty reply. */
  body?: unknown;
}

const SMALL_BODY = 64 * 1024;

/** A transaction that keeps what a counted refusal wrote. */
function transact<R>(database: ServiceDatabase, work: () => R): R {
  const result = database.transaction((): { value: R } | CountedRefusal => {
    try {
      return { value: work() };
    } catch (error) {
      if (error instanceof CountedRefusal) return error;
      throw error;
    }
  });
  if (result instanceof CountedRefusal) throw result;
  return result.value;
}

function refusal(error: unknown): ServiceReply {
  if (error instanceof ServiceError) {
    return { status: error.status, headers: {}, body: { code: error.code, ...error.details } };
  }
  // Faults of the database and of the schemas name fields, never what a user sent.
  console.error(error instanceof ZodError ? `A reply breaks its own rule: ${error.message}` : error);
  return { status: 500, headers: {}, body: { code: 'INTERNAL_ERROR' } };
}

/** Answers requests to the calls, however they come. Every request gets a reply. */
export function createAnswers(
  calls: readonly Call[],
  database: ServiceDatabase,
  clock: () => Date = () => new Date(),
): (request: ServiceRequest) => Promise<ServiceReply> {
  const answer = async (request: ServiceRequest): Promise<ServiceReply> => {
    const { headers, method } = request;
    const { pathname, searchParams } = new URL(`http://localhost${request.path}`);
    const { call, params } = findCall(calls, method, pathname);
    const { cookies, fromApp, fromBrowserBuild } = credentialsOf(headers);
    // Another page in the browser could use up somebody's tries to sign in, or have codes sent.
    if (!fromApp && pathname.startsWith('/api/auth/')) throw new ServiceError(403, 'ORIGIN_REFUSED');
    // Without the app's own mark a session counts for nothing, so that no other page can use it.
    const token = fromApp ? sessionToken(cookies) : undefined;
    const requireUser = (): string => {
      const userId = sessionUser(database, token, clock());
      if (!userId) throw new ServiceError(401, 'AUTH_REQUIRED');
      return userId;
    };
    // Asked before the body, so that nobody without a session can fill the memory.
    const userId = call.access === 'user' ? requireUser() : '';
    const body = await request.readBody(call.bodyLimit ?? SMALL_BODY);

    const newCookies: string[] = [];
    const context: UserContext = {
      database,
      now: clock(),
      userId,
      body: (schema) => {
        const result = schema.safeParse(body);
        if (!result.success) throw new ServiceError(400, 'INVALID_INPUT');
        return result.data;
      },
      param: (name) => params.get(name) ?? '',
      query: searchParams,
      header: (name) => headerOf(headers, name),
      sessionToken: token,
      setCookie: (cookie) => newCookies.push(cookie),
    };
    const step: Step = (work) =>
      transact(database, () => {
        if (call.access === 'user') requireUser();
        return work();
      });
    const result =
      'answer' in call
        ? step(() => call.reply.parse(call.answer(context)))
        : call.reply.parse(await call.answerInSteps({ ...context, step }));
    return {
      status: result === undefined ? 204 : 200,
      headers:
        newCookies.length > 0
          ? { [fromBrowserBuild ? 'x-wrenfold-set-cookie' : 'set-cookie']: newCookies }
          : {},
      body: result,
    };
  };
  return (request) => answer(request).catch(refusal);
}
