import { beginSession } from './accounts/sessions';
import { createUser } from './accounts/users';
import { allCalls } from './allCalls';
import type { ReadMessage } from './assistant/runs/reader';
import { createAnswers, type ServiceReply } from './calls/answerRequest';
import { openServiceDatabase } from './database/database';

export interface ProcessRequest {
  method: string;
  /** With its query, such as "/api/v1/sync/status". */
  path: string;
  headers?: Readonly<Record<string, string>>;
  body?: unknown;
}

const jsonCopy = (value: unknown): unknown =>
  value === undefined ? value : JSON.parse(JSON.stringify(value));

interface Options {
  now?: () => Date;
  /** How many changes a page of a pull holds. */
  pageSize?: number;
  /** Reads the messages to the assistant; by rule when not given. */
  readMessage?: ReadMessage;
}

/** The whole service without HTTP, over a new database in memory. */
export function openServiceInProcess({ now = () => new Date(), pageSize, readMessage }: Options = {}) {
  const database = openServiceDatabase(':memory:');
  const { calls, runs } = allCalls({ pageSize, readMessage });
  const answer = createAnswers(calls, database, now);
  let people = 0;

  const request = async ({ method, path, headers = {}, body }: ProcessRequest): Promise<ServiceReply> => {
    const named = Object.entries(headers).map(([name, value]) => [name.toLowerCase(), value]);
    const reply = await answer({
      method,
      path,
      headers: Object.fromEntries(named),
      readBody: async () => jsonCopy(body),
    });
    return { ...reply, body: jsonCopy(reply.body) };
  };

  return {
    database,
    request,
    /** Takes the place of the platform's `fetch`, whatever the host of the address. */
    fetch: async (url: string, { method = 'GET', headers, body, signal }: RequestInit = {}) => {
      signal?.throwIfAborted();
      const { pathname, search } = new URL(url, 'http://service');
      const reply = await request({
        method,
        path: pathname + search,
        headers: Object.fromEntries(new Headers(headers).entries()),
        body: typeof body === 'string' ? JSON.parse(body) : undefined,
      });
      signal?.throwIfAborted();
      const text = reply.body === undefined ? null : JSON.stringify(reply.body);
      return new Response(text, { status: reply.status });
    },
    /** A new user with a session: the id, and the headers that each of their requests carries. */
    signUp: (name = '林晓雨'): { userId: string; headers: Record<string, string> } => {
      people += 1;
      const phoneNumber = `138${String(people).padStart(8, '0')}`;
      const userId = createUser(database, { name, phoneNumber }, now());
      const cookie = beginSession(database, userId, now()).split(';')[0] ?? '';
      return { userId, headers: { cookie, origin: 'zolvi://' } };
    },
    /** Resolves once the assistant works on no message any more. */
    assistantSettled: runs.settled,
    close: () => {
      runs.stop();
      database.close();
    },
  };
}
