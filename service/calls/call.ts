import type { z } from 'zod';
import type { ServiceDatabase } from '../database/database';

/** What a call works with. */
export interface CallContext {
  database: ServiceDatabase;
  now: Date;
  /** The request's JSON body as the schema reads it; any other body is refused. */
  body<Value>(schema: z.ZodType<Value>): Value;
  /** A part of the path that the call's pattern names with ":". */
  param(name: string): string;
  query: URLSearchParams;
  /** By its name in lower case. */
  header(name: string): string | undefined;
  sessionToken: string | undefined;
  setCookie(cookie: string): void;
}

export interface UserContext extends CallContext {
  userId: string;
}

/** Runs work as one transaction; refused when the session has ended since the call began. */
export type Step = <R>(work: () => R) => R;

type Answer<Context, Reply> =
  /** Runs as one transaction: when it throws, nothing was done. */
  | { answer(context: Context): Reply }
  /** May wait between transactions of its own, so that a slow one holds up nobody. */
  | { answerInSteps(context: Context & { step: Step }): Promise<Reply> };

interface CallForm<Reply> {
  method: 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';
  /** Such as "/api/v1/customers/:id". */
  path: string;
  /** The most bytes of a body; few when not named. */
  bodyLimit?: number;
  /** What every reply is held to. `z.void()` makes an empty one. */
  reply: z.ZodType<unknown, Reply>;
}

export type Call<Reply = unknown> = CallForm<Reply> &
  (
    | ({ access: 'open' } & Answer<CallContext, Reply>)
    /** Refused without a session. */
    | ({ access: 'user' } & Answer<UserContext, Reply>)
  );

/** Holds what a call answers to the schema that it names. */
export const defineCall = <Reply>(call: Call<Reply>): Call => call;
