import { z } from 'zod';
import {
  type Account,
  accountSchema,
  type DeletionReceipt,
  deleteAccountSchema,
  deletionReceiptSchema,
  type EmailChallenge,
  type EmailPurpose,
  type EmailVerification,
  emailChallengeSchema,
  emailSendSchema,
  emailVerificationSchema,
  inviteCheckResultSchema,
  inviteCheckSchema,
  isRefusal,
  phoneSignInSchema,
  phoneSignUpSchema,
} from '@/data/schemas';
import { locale, t } from '@/i18n';
import type { AccountTransport, AuthenticationRequest, EmailSignIn } from './AccountController';
import { authError, EmailAuthError } from './authError';
import type { DeletionRecords } from './deletionRecords';
import { assertRequestActive, withRequestDeadline } from './requestDeadline';
import {
  APP_ORIGIN,
  COOKIE_KEY,
  cookieHeader,
  createSessionClient,
  type SessionReply,
  type TextStore,
} from './sessionClient';

const KEYS_KEY = 'wrenfold_auth_keys';
const SIGN_OUT_DEADLINE_MS = 5000;
const REQUEST_DEADLINE_MS = 15_000;
const LOCALE_DEADLINE_MS = 10_000;
const VERIFIED_LIFETIME_MS = 300_000;

const sessionSchema = z.object({
  user: z.object({ id: z.string(), email: z.string(), name: z.string() }),
  session: z.object({ expiresAt: z.coerce.date() }),
});

interface TransportDependencies {
  apiBase: string;
  authBase: string;
  secureStore: TextStore;
  request(url: string, options: RequestInit): Promise<Response>;
  newId(): string;
  deletions: DeletionRecords;
}

/** What a code by e-mail is asked for; an address only where the account doesn't name it. */
export interface CodeRequest {
  purpose: EmailPurpose;
  email?: string;
  grant?: string;
}

const dataOf = (reply: SessionReply): unknown => {
  if ('error' in reply) throw authError(reply.error);
  return reply.data;
};

const normalEmail = (email: string): string => email.trim().toLowerCase();

/** Everything that the account sends to the service. A detach drops its session on the device at once. */
export function createAccountTransport(dependencies: TransportDependencies) {
  const { apiBase, authBase, secureStore, request, newId, deletions } = dependencies;
  let attachGeneration = 0;
  let detached = false;
  let abort = new AbortController();
  let client = makeClient();

  const challenges = new Map<string, EmailChallenge>();
  const resendTimes = new Map<string, number>();
  const verified = new Map<string, { code: string; result: EmailVerification; expiresAt: number }>();
  let reportedLocale: string | undefined;

  function storedKeys(): string[] {
    try {
      return z.array(z.string()).parse(JSON.parse(secureStore.getItem(KEYS_KEY) || '[]'));
    } catch {
      // A phone can lose the key to its secure store. Nobody could ever sign out or in if that failed here.
      return [COOKIE_KEY];
    }
  }

  function lastCookie(): string {
    try {
      return cookieHeader(secureStore.getItem(COOKIE_KEY));
    } catch {
      return ''; // a session that can't be read ends by itself
    }
  }

  /** The store of one client; a reply that comes after its detach can neither read nor store a cookie. */
  function clientStorage(): TextStore {
    const generation = attachGeneration;
    const isCurrent = (): boolean => generation === attachGeneration && !detached;
    return {
      getItem: (key) => (isCurrent() ? secureStore.getItem(key) : null),
      setItem(key, value) {
        if (!isCurrent()) return;
        const keys = storedKeys();
        if (!keys.includes(key)) secureStore.setItem(KEYS_KEY, JSON.stringify([...keys, key]));
        secureStore.setItem(key, value);
      },
    };
  }

  function makeClient() {
    return createSessionClient({
      baseUrl: authBase,
      storage: clientStorage(),
      signal: abort.signal,
      request,
    });
  }

  /** Makes the client again after a detach, for a new conversation. */
  function ensureClient(): void {
    if (!detached) return;
    detached = false;
    client = makeClient();
  }

  const accountRequestOptions = async (): Promise<RequestInit> => ({
    credentials: 'omit',
    headers: detached ? { Origin: APP_ORIGIN } : { Cookie: client.cookie(), Origin: APP_ORIGIN },
  });

  const postWithSession = async (url: string, body: unknown, signal: AbortSignal): Promise<Response> => {
    const options = await accountRequestOptions();
    const headers = { ...options.headers, 'Content-Type': 'application/json' };
    return request(url, { ...options, headers, method: 'POST', body: JSON.stringify(body), signal });
  };

  function detach(): () => Promise<unknown> {
    let signOut: Promise<unknown> = Promise.resolve();
    if (!detached) {
      // Started before the cookie is blanked below.
      const headers = { Cookie: lastCookie(), Origin: APP_ORIGIN };
      signOut = withRequestDeadline(
        (signal) =>
          request(`${apiBase}/account/sign-out`, { method: 'POST', headers, credentials: 'omit', signal }),
        SIGN_OUT_DEADLINE_MS,
      ).catch(() => undefined); // the session ends by itself when the service can't be told
    }
    detached = true;
    attachGeneration++;
    challenges.clear();
    verified.clear();
    abort.abort();
    abort = new AbortController();
    for (const key of storedKeys()) secureStore.setItem(key, '{}');
    secureStore.setItem(KEYS_KEY, '[]');
    return () => signOut;
  }

  async function readAccount(signal?: AbortSignal): Promise<Account | null> {
    const options = await accountRequestOptions();
    assertRequestActive(signal);
    const response = await request(`${apiBase}/account`, { ...options, signal });
    assertRequestActive(signal);
    if (response.status === 401) return null;
    if (!response.ok) throw new Error(`The account could not be read: ${response.status}.`);
    const body: unknown = await response.json();
    assertRequestActive(signal);
    return accountSchema.parse(body);
  }

  async function authenticate(credentials: AuthenticationRequest, signal?: AbortSignal): Promise<Account> {
    ensureClient();
    const attached = abort.signal;
    dataOf(
      credentials.kind === 'sign-up'
        ? await client.post('/invite/sign-up', phoneSignUpSchema.parse(credentials.body))
        : await client.post('/phone/sign-in', phoneSignInSchema.parse(credentials)),
    );
    // Without a deadline a dead connection would block every later sign-in.
    const account = await withRequestDeadline(readAccount, REQUEST_DEADLINE_MS, signal ?? attached);
    if (!account) throw new Error(t('account.error.sessionRestore'));
    return account;
  }

  async function sendAccountCode(codeRequest: CodeRequest): Promise<EmailChallenge> {
    const checked = emailSendSchema.safeParse(codeRequest);
    if (!checked.success) throw new EmailAuthError('INVALID_EMAIL', t('account.error.invalidEmail'));
    ensureClient();
    const reply = await client.post('/email/send', checked.data);
    if ('error' in reply) {
      const error = authError(reply.error);
      if (checked.data.email && error.resendAvailableAt) {
        resendTimes.set(checked.data.email, error.resendAvailableAt);
      }
      throw error;
    }
    const challenge = emailChallengeSchema.parse(reply.data);
    challenges.set(challenge.email, challenge);
    resendTimes.set(challenge.email, challenge.resendAvailableAt);
    return challenge;
  }

  async function verifyAccountCode(challengeId: string, code: string): Promise<EmailVerification> {
    const reply = await client.post('/email/verify', { challengeId, otp: code });
    const result = emailVerificationSchema.parse(dataOf(reply));
    for (const [email, challenge] of challenges) {
      if (challenge.challengeId === challengeId) challenges.delete(email);
    }
    return result;
  }

  async function signIn(email: string, code: string, givenChallenge?: string): Promise<EmailSignIn> {
    const challengeId = givenChallenge ?? challenges.get(email)?.challengeId;
    if (!challengeId) throw new Error(t('account.error.requestCodeFirst'));
    const now = Date.now();
    for (const [id, { expiresAt }] of verified) if (expiresAt <= now) verified.delete(id);
    const known = verified.get(challengeId);
    const result = known?.code === code ? known.result : await verifyAccountCode(challengeId, code);
    if (result.kind !== 'signed-in') throw new Error(t('account.error.requestSignInCode'));
    // A code serves once: a retry after a failed read must not send it again.
    verified.set(challengeId, { code, result, expiresAt: Date.now() + VERIFIED_LIFETIME_MS });

    const reply = await client.session();
    const read = 'data' in reply ? sessionSchema.safeParse(reply.data) : undefined;
    if (!read?.success) throw new Error(t('account.error.sessionRestore'));
    const { user, session } = read.data;
    if (user.email.toLowerCase() !== normalEmail(email)) {
      verified.delete(challengeId);
      throw new Error(t('account.error.sessionChanged'));
    }
    return {
      isNewAccount: result.isNewAccount,
      user,
      sessionExpiresAt: session.expiresAt.toISOString(),
    };
  }

  /** How far a deletion has come, or null when the service knows no such receipt. */
  async function checkDeletion(receipt: string): Promise<DeletionReceipt | null> {
    const status = await withRequestDeadline(async (signal) => {
      const response = await postWithSession(`${apiBase}/sync/deletion-status`, { receipt }, signal);
      if (response.status === 404) return null;
      if (!response.ok) throw new Error(t('account.deletion.checkFailed'));
      return deletionReceiptSchema.parse(await response.json());
    }, REQUEST_DEADLINE_MS);
    if (!status) return null;
    if (status.receipt !== receipt) throw new Error(t('account.deletion.mismatch'));
    await deletions.updateSavedDeletion(status);
    return status;
  }

  /** Deletes the account; the device remembers the receipt before it asks, since the reply can be lost. */
  async function deleteEmailAccount(grant: string, ownerId: string | null): Promise<void> {
    const receipt = (newId() + newId()).replaceAll('-', '');
    await deletions.rememberDeletion({ receipt, state: 'accepted', onlineCompletedAt: null }, ownerId);
    try {
      const data = dataOf(await client.post('/email/delete-account', { grant, receipt }));
      await deletions.updateSavedDeletion(deletionReceiptSchema.parse(Reflect.get(Object(data), 'deletion')));
    } catch (error) {
      const known = await checkDeletion(receipt).catch(() => undefined); // no answer decides nothing
      if (known) return;
      const refused = isRefusal(error, 'VERIFICATION_REQUIRED', 'AUTH_REQUIRED', 'INVALID_OTP');
      if (known === null && refused) await deletions.clearSavedDeletion(receipt);
      throw error;
    }
  }

  const accountTransport: AccountTransport = {
    authenticate,
    sendCode: (email, purpose = 'signin') => sendAccountCode({ email, purpose }),
    signIn,
    readAccount,
    detach,
  };

  return {
    accountTransport,
    accountRequestOptions,
    sendAccountCode,
    verifyAccountCode,
    checkDeletion,
    deleteEmailAccount,

    /** The code that is on its way to an address for a purpose, or null. */
    pendingEmail(email: string, purpose: EmailPurpose): EmailChallenge | null {
      const challenge = challenges.get(normalEmail(email));
      return challenge?.purpose === purpose && challenge.expiresAt > Date.now() ? challenge : null;
    },

    /** The time before which the service sends no new code to an address, 0 when none is known. */
    emailCooldown: (email: string): number => resendTimes.get(normalEmail(email)) ?? 0,

    async checkInvite(code: string): Promise<{ name: string } | null> {
      ensureClient();
      const reply = await client.post('/invite/check', inviteCheckSchema.parse({ code }));
      return inviteCheckResultSchema.parse(dataOf(reply)).inviter;
    },

    async deletePhoneAccount(password: string, userId: string): Promise<void> {
      ensureClient();
      const reply = await client.post('/phone/delete-account', deleteAccountSchema.parse({ password }));
      if ('error' in reply && reply.error.status === undefined) {
        // The answer may be lost and the account gone. That its session has ended wouldn't tell.
        if (await checkDeletion(userId).catch(() => null)) return;
      }
      dataOf(reply);
    },

    /** Tells the service the app's language, once a run; true when this call did. */
    async reportAppLocale(account: Account | null, signal?: AbortSignal): Promise<boolean> {
      if (!account) return false;
      const report = `${account.user.id}:${locale}`;
      if (account.user.locale === locale || reportedLocale === report) return false;
      try {
        const response = await withRequestDeadline(
          (own) => postWithSession(`${authBase}/update-user`, { locale }, own),
          LOCALE_DEADLINE_MS,
          signal,
        );
        if (response.ok) reportedLocale = report;
        return response.ok;
      } catch {
        // The next confirmed refresh tries again.
        return false;
      }
    },
  };
}

export type AccountService = ReturnType<typeof createAccountTransport>;
