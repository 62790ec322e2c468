import { type Account, accountSchema, type PhoneSignIn, type PhoneSignUp } from '@/data/schemas';
import { t } from '@/i18n';
import { createPublished, createQueue, type Readable } from '@/state';
import { withRequestDeadline } from './requestDeadline';

const READ_DEADLINE_MS = 15_000;

/** What every screen and service client knows of the signed-in account. */
export interface AccountSnapshot {
  account: Account | null;
  /** Whether the saved session has been looked at; never false again. */
  ready: boolean;
  status: 'guest' | 'checking' | 'ready' | 'offline';
  error: string;
  /** Raised at every sign-out: work that began before it drops its result. */
  generation: number;
  /** The user of an account that was just made, until its set-up is done. */
  pendingSetupUserId: string | null;
}

export type AuthenticationRequest =
  { kind: 'sign-up'; body: PhoneSignUp } | ({ kind: 'sign-in' } & PhoneSignIn);

export interface EmailSignIn {
  isNewAccount: boolean;
  user: Account['user'];
  sessionExpiresAt: string;
}

export interface AccountTransport {
  authenticate(request: AuthenticationRequest, signal?: AbortSignal): Promise<Account>;
  sendCode(email: string, purpose?: 'signup' | 'signin'): Promise<unknown>;
  signIn(email: string, code: string, challengeId?: string): Promise<EmailSignIn>;
  /** Null when the service has ended the session. */
  readAccount(signal: AbortSignal): Promise<Account | null>;
  /** Drops the session on the device; the returned function waits for the sign-out on the service. */
  detach(): () => Promise<unknown>;
}

export interface AccountDependencies {
  transport: AccountTransport;
  reportLocale?: (account: Account) => void;
  read(): Promise<string | null>;
  write(text: string): Promise<void>;
}

const savedAccountSchema = accountSchema.nullable();

/** Holds the one signed-in account of the device and confirms it with the service. */
export class AccountController implements Readable<AccountSnapshot> {
  private readonly published = createPublished<AccountSnapshot>({
    account: null,
    ready: false,
    status: 'guest',
    error: '',
    generation: 0,
    pendingSetupUserId: null,
  });
  private readonly writes = createQueue();
  private signingIn = false;
  private refreshVersion = 0;
  private refreshAbort: AbortController | null = null;
  private online = true;

  constructor(private readonly dependencies: AccountDependencies) {}

  readonly snapshot = this.published.snapshot;
  readonly getSnapshot = this.published.snapshot;
  readonly subscribe = this.published.subscribe;

  private get state(): AccountSnapshot {
    return this.published.snapshot();
  }

  update(patch: Partial<AccountSnapshot>): void {
    this.published.set({ ...this.state, ...patch });
  }

  persist(account: Account | null): Promise<void> {
    const pendingSetupUserId = account && this.state.pendingSetupUserId;
    const text = JSON.stringify({ account, pendingSetupUserId });
    return this.writes.run(() => this.dependencies.write(text));
  }

  /** Takes up the saved session at launch. */
  async start(): Promise<void> {
    const { generation } = this.state;
    const decided = (): boolean => this.state.generation !== generation || this.state.ready || this.signingIn;
    let saved: { account: Account | null; setup: unknown } = { account: null, setup: null };
    try {
      const text = await this.dependencies.read();
      if (text) {
        const record: unknown = JSON.parse(text);
        saved = {
          account: savedAccountSchema.parse(Reflect.get(Object(record), 'account')),
          setup: Reflect.get(Object(record), 'pendingSetupUserId'),
        };
      }
    } catch {
      // A session that can't be read is none: the person signs in again.
    }
    if (decided()) return;
    const { account, setup } = saved;
    if (!account || Date.parse(account.sessionExpiresAt) <= Date.now()) {
      try {
        this.dependencies.transport.detach();
      } catch {
        // Old cookies that can't be blanked must not keep the app from starting.
      }
      this.update({ ready: true });
      return;
    }
    const pendingSetupUserId = setup === account.user.id ? account.user.id : null;
    this.update({ account, pendingSetupUserId, ready: true, status: 'checking' });
    await this.refresh();
  }

  sendCode(email: string, purpose: 'signup' | 'signin' = 'signin'): Promise<unknown> {
    return this.dependencies.transport.sendCode(email.trim().toLowerCase(), purpose);
  }

  /** Signs in by an e-mail code; false when a sign-out came between. */
  signIn(email: string, code: string, challengeId?: string): Promise<boolean> {
    return this.alone(async (isCurrent) => {
      const { transport } = this.dependencies;
      const reply = await transport.signIn(email.trim().toLowerCase(), code, challengeId);
      if (!isCurrent()) return false;
      const account = accountSchema.parse({ user: reply.user, sessionExpiresAt: reply.sessionExpiresAt });
      const { id } = account.user;
      const isNew = reply.isNewAccount || this.state.pendingSetupUserId === id;
      this.update({
        account,
        pendingSetupUserId: isNew ? id : null,
        ready: true,
        status: 'checking',
        error: '',
      });
      await this.persist(account);
      await this.refresh();
      return isCurrent();
    });
  }

  /** Signs up or in by phone; false when a sign-out came between. */
  authenticate(request: AuthenticationRequest): Promise<boolean> {
    return this.alone(async (isCurrent) => {
      const account = accountSchema.parse(await this.dependencies.transport.authenticate(request));
      if (!isCurrent()) return false;
      this.update({ account, ready: true, status: 'ready', error: '' });
      await this.persist(account);
      return true;
    });
  }

  /** Confirms the account with the service; only a session that the service has ended signs out. */
  async refresh(): Promise<void> {
    const { account, generation } = this.state;
    if (!account) return;
    if (!this.online) {
      this.update({ status: 'offline' });
      return;
    }
    this.dropRefresh();
    const version = this.refreshVersion;
    const abort = new AbortController();
    this.refreshAbort = abort;
    const isCurrent = (): boolean => this.state.generation === generation && this.refreshVersion === version;
    this.update({ status: 'checking', error: '' });
    try {
      const { readAccount } = this.dependencies.transport;
      const reply = await withRequestDeadline(readAccount, READ_DEADLINE_MS, abort.signal);
      if (!isCurrent()) return;
      if (!reply || reply.user.id !== account.user.id) {
        await this.signOut();
        return;
      }
      const confirmed = accountSchema.parse(reply);
      this.update({ account: confirmed, status: 'ready' });
      await this.persist(confirmed);
      this.dependencies.reportLocale?.(confirmed);
    } catch {
      // No network or no sound answer: the device keeps the account and its data.
      if (isCurrent()) this.update({ status: 'offline' });
    } finally {
      if (this.refreshAbort === abort) this.refreshAbort = null;
    }
  }

  /** Takes the account that another request returned, unless it belongs to an earlier one. */
  async acceptAccount(account: Account, generation: number): Promise<void> {
    if (generation !== this.state.generation || account.user.id !== this.state.account?.user.id) return;
    this.dropRefresh();
    const accepted = accountSchema.parse(account);
    this.update({ account: accepted, status: 'ready', error: '' });
    await this.persist(accepted);
  }

  async completeSetup(): Promise<void> {
    this.update({ pendingSetupUserId: null });
    await this.persist(this.state.account);
  }

  setOnline(online: boolean): void {
    const wasOnline = this.online;
    this.online = online;
    if (!online) {
      this.dropRefresh();
      if (this.state.account) this.update({ status: 'offline' });
    } else if (!wasOnline) {
      void this.refresh();
    }
  }

  /** Signs out on the device at once and on the service when it can be reached. */
  async signOut(): Promise<void> {
    this.update({
      account: null,
      ready: true,
      status: 'guest',
      error: '',
      generation: this.state.generation + 1,
      pendingSetupUserId: null,
    });
    this.dropRefresh();
    let cleared = true;
    let endOnService: (() => Promise<unknown>) | undefined;
    try {
      endOnService = this.dependencies.transport.detach();
    } catch {
      cleared = false;
    }
    await this.persist(null).catch(() => {
      cleared = false;
    });
    endOnService?.().catch(() => undefined); // the session ends by itself when the service can't be told
    if (cleared) return;
    const error = t('account.error.signOutStorage');
    this.update({ error });
    throw new Error(error);
  }

  /** Makes the refresh in flight stale. */
  private dropRefresh(): void {
    this.refreshVersion++;
    this.refreshAbort?.abort();
    this.refreshAbort = null;
  }

  /** Runs one sign-in at a time, with a test whether no sign-out came between. */
  private async alone(work: (isCurrent: () => boolean) => Promise<boolean>): Promise<boolean> {
    if (this.signingIn) throw new Error(t('account.error.signInInProgress'));
    this.signingIn = true;
    const { generation } = this.state;
    const isCurrent = (): boolean => this.state.generation === generation;
    try {
      return await work(isCurrent);
    } catch (error) {
      // A sign-out ends the requests of a sign-in: that is no failure to tell of.
      if (!isCurrent()) return false;
      throw error;
    } finally {
      this.signingIn = false;
    }
  }
}
