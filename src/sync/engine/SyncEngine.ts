import type { AccountImport, SharedState } from '@/data';
import { sameJson } from '@/data/json/sameJson';
import { t } from '@/i18n';
import { AccountChangedError, assertRequestActive, withRequestDeadline } from '@/session';
import { createPublished, type Readable } from '@/state';
import { isInvalidCloudData, isSyncConnectionError, syncErrorMessage } from '../transport/syncErrorMessage';
import { prepareImport } from './accountImport';
import { countUnsent, ownState } from './dataOwner';
import { restoreSavedCopy } from './restoredCopy';
import { retryBlocked } from './retriedChanges';
import { recoverableCopies } from './savedCopies';
import { createRun } from './syncRun';
import type { SyncAccess, SyncDependencies, SyncTools, UserAccess } from './syncTools';
import { idleView, type SyncView } from './syncView';

const REQUEST_MS = 45_000;

const isSameAccount = (one: SyncAccess | undefined, other: SyncAccess): boolean =>
  one?.userId === other.userId && one.generation === other.generation;

const messageOf = (failure: unknown): string => (failure instanceof Error ? failure.message : '');

const isAccountChange = (failure: unknown): boolean => messageOf(failure) === 'ACCOUNT_CHANGED';

/** Ends when a task has, whatever became of it: its failure is told to whoever started it. */
const settled = (task: Promise<unknown> | undefined): Promise<unknown> =>
  Promise.resolve(task).catch(() => undefined);

/** Keeps the device and the signed-in account's cloud data in step, in one run at a time. */
export class SyncEngine implements Readable<SyncView> {
  private readonly published = createPublished<SyncView>({ ...idleView, online: true });
  /** The run or choice in flight, and whose it is. */
  private running: Promise<void> | undefined;
  private runningAccess: SyncAccess | undefined;
  private choiceTask: Promise<void> | undefined;
  /** The account that the view describes. */
  private viewAccess: SyncAccess | undefined;
  /** Its requests end when the network goes away. */
  private connection = new AbortController();
  /** The account that is being deleted. */
  private pausedAccess: SyncAccess | undefined;
  /** The account whose cloud data could not be read; only a forced run tries again. */
  private invalidResponseAccess: SyncAccess | undefined;
  /** Whether the last failure was one of the connection. */
  private connectionError = false;
  /** Whether the first run since the app's start has begun. */
  private hasRun = false;
  private readonly run: (access: UserAccess) => Promise<void>;
  private readonly tools: SyncTools;

  constructor(private readonly d: SyncDependencies) {
    this.tools = {
      d,
      view: this.snapshot,
      update: (patch) => this.update(patch),
      choiceLoaded: (localCount, cloudCount) => this.choiceLoaded(localCount, cloudCount),
      guard: (access) => this.guard(access),
      read: async (access) => {
        const state = await d.repository.read();
        this.guard(access);
        return state;
      },
      request: async (access, call) => {
        this.guard(access);
        const reply = await withRequestDeadline(call, REQUEST_MS, access.signal);
        this.guard(access);
        return reply;
      },
      transaction: (access, change) =>
        d.repository.transact((state, before) => {
          this.guard(access);
          return change(state, before);
        }, 'remote'),
    };
    this.run = createRun(this.tools);
  }

  readonly snapshot = this.published.snapshot;
  readonly getSnapshot = this.published.snapshot;
  readonly subscribe = this.published.subscribe;

  /** Starts a run, or joins the one in flight; ends with it and never fails. */
  async sync(force = false): Promise<void> {
    const access = this.capture();
    if (this.choiceTask) {
      const chooser = this.runningAccess;
      await settled(this.choiceTask);
      if (force || !isSameAccount(chooser, access)) await this.sync(force);
      return;
    }
    if (this.running) {
      const isOwn = isSameAccount(this.runningAccess, access);
      await settled(this.running);
      if (!isOwn) await this.sync(force);
      return;
    }
    this.describe(access);
    if (!force && isSameAccount(this.invalidResponseAccess, access)) return;
    this.invalidResponseAccess = undefined;
    if (force && this.snapshot().online && access.userId !== null && !this.isPaused()) {
      const { choice } = this.snapshot();
      this.update(
        choice
          ? { status: 'awaiting-account-choice', checkingChoice: true }
          : { status: 'syncing', checkingChoice: false },
      );
    }
    await this.occupy(access, async () => {
      try {
        await this.runFor(access);
      } catch (failure) {
        this.showFailure(access, failure);
      }
    });
  }

  /** Does what the user chose for the device's data under the account; fails with the text to show. */
  choose(mode: AccountImport['mode']): Promise<void> {
    if (this.choiceTask) return this.choiceTask;
    const captured = this.d.access();
    const before = this.running;
    this.choiceTask = this.occupy(captured, async () => {
      await settled(before);
      try {
        this.invalidResponseAccess = undefined;
        const access = this.userAccess();
        if (!isSameAccount(captured, access)) throw new AccountChangedError();
        this.update({ error: '', needsAttention: false, checkingChoice: false, choiceError: null });
        await this.applyChoice(access, mode);
      } catch (failure) {
        throw this.choiceFailure(captured, failure);
      } finally {
        this.choiceTask = undefined;
      }
    });
    return this.choiceTask;
  }

  /** Makes a new item of a saved copy; fails with a text or a code. */
  async restoreCopy(entityId: string, at: string): Promise<void> {
    const access = this.userAccess();
    await this.d.repository.transact((state, before) => {
      this.guard(access);
      restoreSavedCopy(state, before, access.userId, { entityId, at }, this.d.id);
    });
    this.showLocal(await this.d.repository.read());
    void this.sync(true);
  }

  /** Sends what the cloud had refused again, as the device shows it now. */
  async retrySavedChanges(): Promise<void> {
    await this.running;
    const access = this.userAccess();
    const at = new Date().toISOString();
    await this.tools.transaction(access, (state, before) =>
      retryBlocked(state, before, { userId: access.userId, id: this.d.id, at }),
    );
    await this.sync(true);
  }

  /** Shows what the device holds without waiting for a run, which may take its time. */
  showLocal(state: SharedState): void {
    const { userId } = this.d.access();
    const recoverable = userId === null ? idleView.recoverable : recoverableCopies(state, userId);
    this.update({ pending: countUnsent(state), recoverable });
  }

  /** Tells whether there is a network. What is on its way ends when it goes; a run starts when it is back. */
  setOnline(online: boolean): void {
    this.update({ online });
    if (online) {
      if (this.connection.signal.aborted) this.connection = new AbortController();
      void settled(this.running).then(() => (this.snapshot().online ? this.sync() : undefined));
      return;
    }
    this.connection.abort();
    if (this.d.access().userId === null) return;
    const { choice } = this.snapshot();
    this.update({ status: choice ? 'awaiting-account-choice' : 'offline-pending', checkingChoice: false });
  }

  /** Stops all work for the account, which is being deleted, until `resume` or another sign-in. */
  pauseForDeletion(): void {
    this.pausedAccess = this.d.access();
    this.update({ status: 'deleting-account' });
  }

  resume(): void {
    this.pausedAccess = undefined;
    this.invalidResponseAccess = undefined;
    void this.sync();
  }

  /** Ends all work before the device is emptied; `setOnline` starts it again. */
  async stopForReset(): Promise<void> {
    this.setOnline(false);
    await Promise.all([settled(this.running), settled(this.choiceTask)]);
    this.pausedAccess = undefined;
    this.invalidResponseAccess = undefined;
    this.viewAccess = undefined;
    this.connectionError = false;
    this.update(idleView);
  }

  /** A change of the view that changes nothing wakes nobody. */
  private update(patch: Partial<SyncView>): void {
    const view = this.snapshot();
    const next = { ...view, ...patch };
    if (!sameJson(next, view)) this.published.set(next);
  }

  /** The signed-in account, with the signal that ends its requests when the network goes away. */
  private capture(): SyncAccess {
    const { userId, generation } = this.d.access();
    return { userId, generation, signal: this.snapshot().online ? this.connection.signal : undefined };
  }

  private userAccess(): UserAccess {
    const access = this.capture();
    const { userId } = access;
    if (userId === null) throw new AccountChangedError();
    this.guard(access);
    return { ...access, userId };
  }

  private isPaused(): boolean {
    return isSameAccount(this.pausedAccess, this.d.access());
  }

  private guard(access: SyncAccess): void {
    const current = this.d.access();
    if (current.userId === null || this.isPaused() || !isSameAccount(access, current)) {
      throw new AccountChangedError();
    }
    assertRequestActive(access.signal);
  }

  /** Holds the engine for one task until the task ends. */
  private occupy(access: SyncAccess, work: () => Promise<void>): Promise<void> {
    // Begins a moment later, so that whoever is told of its first step finds the engine occupied.
    const task: Promise<void> = Promise.resolve()
      .then(work)
      .finally(() => {
        if (this.running !== task) return;
        this.running = undefined;
        this.runningAccess = undefined;
        this.update({ checkingChoice: false });
      });
    this.running = task;
    this.runningAccess = access;
    return task;
  }

  /** Forgets what the view said of another account. */
  private describe(access: SyncAccess): void {
    if (isSameAccount(this.viewAccess, access)) return;
    this.viewAccess = access;
    this.connectionError = false;
    const { choice, error, needsAttention, recoverable, checkingChoice, choiceError } = idleView;
    this.update({ choice, error, needsAttention, recoverable, checkingChoice, choiceError });
  }

  private async runFor(access: SyncAccess): Promise<void> {
    if (this.isPaused()) return;
    const { userId } = access;
    if (userId !== null) {
      this.hasRun = true;
      await this.run({ ...access, userId });
      return;
    }
    await this.renewDevice();
    const state = await this.d.repository.read();
    if (isSameAccount(access, this.d.access())) this.update({ ...idleView, pending: countUnsent(state) });
  }

  /**
   * A phone that takes over another one's storage starts without a session. Under the same id the cloud would take the
   * changes of both for those of one, and each would undo the other's.
   */
  private async renewDevice(): Promise<void> {
    if (this.hasRun) return;
    await this.d.repository.transact((state, before) => {
      if (before.binding) state.deviceId = this.d.id();
    }, 'remote');
    this.hasRun = true;
  }

  private failedStatus(): SyncView['status'] {
    const { choice, online } = this.snapshot();
    if (choice) return 'awaiting-account-choice';
    return online ? 'retrying' : 'offline-pending';
  }

  private showFailure(access: SyncAccess, failure: unknown): void {
    if (isAccountChange(failure) || !isSameAccount(access, this.d.access())) return;
    const needsAttention = isInvalidCloudData(failure);
    if (needsAttention) this.invalidResponseAccess = access;
    this.connectionError = isSyncConnectionError(failure);
    this.update({
      status: messageOf(failure) === 'AUTH_REQUIRED' ? 'paused-auth' : this.failedStatus(),
      error: syncErrorMessage(failure),
      choiceError: this.snapshot().choice ? 'load' : null,
      needsAttention,
    });
  }

  private async applyChoice(access: UserAccess, mode: AccountImport['mode']): Promise<void> {
    if (!this.snapshot().online) throw new Error('Network request failed');
    const status = await this.tools.request(access, (signal) => this.d.transport.status(signal));
    const { import: pending, sourceOwnerId } = await ownState(this.tools, access);
    if (pending && pending.mode !== mode) throw new Error(t('sync.error.importPending'));
    // The data can have become the user's own while the question stood.
    if (!pending && sourceOwnerId !== access.userId) await prepareImport(this.tools, access, status, mode);
    this.update({ choice: null, status: 'syncing', choiceError: null });
    await this.run(access);
  }

  /** Shows why a choice could not be applied; gives the error for whoever chose. */
  private choiceFailure(access: SyncAccess, failure: unknown): unknown {
    if (!isSameAccount(access, this.d.access())) return failure;
    const needsAttention = isInvalidCloudData(failure);
    if (needsAttention) this.invalidResponseAccess = access;
    this.connectionError = isSyncConnectionError(failure);
    const error = syncErrorMessage(failure);
    this.update({ status: this.failedStatus(), error, choiceError: 'apply', needsAttention });
    return new Error(error);
  }

  private choiceLoaded(localCount: number, cloudCount: number): void {
    if (this.snapshot().choiceError === 'load' || this.connectionError) {
      this.connectionError = false;
      this.update({ error: '', choiceError: null });
    }
    this.update({
      status: 'awaiting-account-choice',
      choice: { localCount, cloudCount },
      checkingChoice: false,
    });
  }
}
