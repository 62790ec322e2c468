import type { ZodType } from 'zod';
import type { ServiceDatabase } from './database';

/** What a call works with. It runs as one transaction: when it throws, nothing was done. */
export interface CallContext {
  database: ServiceDatabase;
  now: Date;
  /** The request's JSON body as the schema reads it; any other body is refused. */
  body<Value>(schema: ZodType<Value>): Value;
  /** The parts of the path that the call's pattern names with ":". */
  params: Readonly<Record<string, string>>;
  query: URLSearchParams;
  sessionToken: string | undefined;
  setCookie(cookie: string): void;
}

export interface UserContext extends CallContext {
  userId: string;
}

interface CallAddress {
  method: 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';
  /** Such as "/api/v1/customers/:id". */
  path: string;
}

export type Call = CallAddress &
  /** What is returned is the reply's JSON; nothing makes an empty one. */
  (
    | { access: 'open'; answer(context: CallContext): unknown }
    /** Refused without a session. */
    | { access: 'user'; answer(context: UserContext): unknown }
  );
