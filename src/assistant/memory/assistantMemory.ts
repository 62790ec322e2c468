/*
 * Keeps the loaded memory of the signed-in user and publishes it to the interface. Loads and
 * changes both go through one validated request helper and end in `publish`, which stores the view
 * together with the account it was made for. Reading compares that account with the current one,
 * so a view does not outlive its user. A change answers with the whole new state, which replaces
 * the old without another load.
 */
import { type AssistantMemoryState, assistantMemoryStateSchema } from '@/data/schemas';
import type { AccountSnapshot } from '@/session';
import { createPublished, type Readable, useStore } from '@/state';
import { type AssistantAccount, assistantAccount } from '../service/assistantAccount';
import { type AssistantClient, assistantClient } from '../service/assistantClient';

/** What the assistant remembers of the signed-in user, as far as it is loaded. */
export interface AssistantMemoryView {
  ownerId: string | null;
  /**
   * 'error' means there is nothing to show; a failed reload with a value at hand stays 'ready'.
   */
  status: 'idle' | 'loading' | 'ready' | 'error';
  value: AssistantMemoryState | null;
}

export interface AssistantMemoryStore extends Readable<AssistantMemoryView> {
  /** Never fails: the view tells how it went. */
  refreshMemory(): Promise<void>;
  /**
   * Unlike a refresh, the changing calls reject when the request fails, and the view stays as it
   * was.
   */
  setMemoryEnabled(enabled: boolean): Promise<AssistantMemoryState>;
  deleteMemory(id: string): Promise<AssistantMemoryState>;
  clearMemory(): Promise<AssistantMemoryState>;
}

interface Loaded {
  account: AccountSnapshot;
  view: AssistantMemoryView;
}

interface Refresh {
  account: AccountSnapshot;
  done: Promise<void>;
}

export function createAssistantMemory(
  account: Pick<AssistantAccount, 'current' | 'isSame' | 'subscribe'>,
  client: Pick<AssistantClient, 'b2Request'>,
): AssistantMemoryStore {
  const published = createPublished<Loaded | null>(null);
  let refreshing: Refresh | null = null;
  // Counts successful changes, so that a load can tell whether one finished while it was waiting.
  let changes = 0;
  // The empty view is kept and replaced only when the user id differs, so repeated snapshots
  // return the same object.
  let idle: AssistantMemoryView = { ownerId: null, status: 'idle', value: null };

  const userIdOf = (snapshot: AccountSnapshot): string | null => snapshot.account?.user.id ?? null;

  const publish = (
    captured: AccountSnapshot,
    status: AssistantMemoryView['status'],
    value: AssistantMemoryView['value'],
  ) => published.set({ account: captured, view: { ownerId: userIdOf(captured), status, value } });

  /** What was loaded for somebody else is nothing. */
  const snapshot = (): AssistantMemoryView => {
    const loaded = published.snapshot();
    if (loaded && account.isSame(loaded.account)) return loaded.view;
    const ownerId = userIdOf(account.current());
    if (idle.ownerId !== ownerId) idle = { ownerId, status: 'idle', value: null };
    return idle;
  };

  const request = (
    path: string,
    options: { method: 'GET' | 'PUT' | 'DELETE'; body?: unknown },
  ): Promise<AssistantMemoryState> =>
    client.b2Request({ path, ...options, schema: assistantMemoryStateSchema });

  const load = async (captured: AccountSnapshot): Promise<void> => {
    const known = snapshot();
    const before = changes;
    // With a value at hand its status stays, so a reload does not fall back to 'loading'.
    publish(captured, known.value ? known.status : 'loading', known.value);
    const value = await request('memory', { method: 'GET' }).catch(() => null);
    // The account may have changed during the request; its reply must then not be published.
    if (!account.isSame(captured)) return;
    // A failure leaves what is there, and so does a reply from before a change.
    const latest = changes === before && value ? value : snapshot().value;
    // Say a load starts at count 0 and a deletion finishes meanwhile, raising it to 1. The load's
    // reply may still hold the deleted note, so the value published by the deletion is kept.
    publish(captured, latest ? 'ready' : 'error', latest);
  };

  const change = async (
    path: string,
    method: 'PUT' | 'DELETE',
    body?: unknown,
  ): Promise<AssistantMemoryState> => {
    const captured = account.current();
    const value = await request(path, { method, body });
    // Counted after the reply and before publishing; a rejected request never gets here.
    changes++;
    if (account.isSame(captured)) publish(captured, 'ready', value);
    return value;
  };

  return {
    snapshot,
    subscribe(listener) {
      // The view depends on the account as well, so listeners hear of a change of user even when
      // nothing new is loaded.
      const ends = [published.subscribe(listener), account.subscribe(listener)];
      return () => {
        for (const end of ends) end();
      };
    },
    async refreshMemory() {
      const captured = account.current();
      if (!captured.account) return publish(captured, 'idle', null);
      // Callers for the same account share the running load instead of sending another request.
      if (refreshing && account.isSame(refreshing.account)) return refreshing.done;
      const own: Refresh = { account: captured, done: load(captured) };
      refreshing = own;
      await own.done;
      // A refresh for another account may have taken the place meanwhile; clearing it would let a
      // duplicate load start.
      if (refreshing === own) refreshing = null;
    },
    setMemoryEnabled: (enabled) => change('memory/settings', 'PUT', { enabled }),
    deleteMemory: (id) => change(`memory/${encodeURIComponent(id)}`, 'DELETE'),
    clearMemory: () => change('memory', 'DELETE'),
  };
}

const memory = createAssistantMemory(assistantAccount, assistantClient);

/**
 * The methods can be taken off the object because they use closures and not `this`.
 */
export const { refreshMemory, setMemoryEnabled, deleteMemory, clearMemory } = memory;

export const useAssistantMemory = (): AssistantMemoryView => useStore(memory);
