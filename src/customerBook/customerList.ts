import type { CustomerSummary } from '@/data/schemas';
import { type AccountSnapshot, accountController } from '@/session';
import { createPublished, type Readable } from '@/state';
import { errorText } from '@/ui';
import { listCustomers } from './customerClient';
import { customersVersion } from './customersVersion';

export interface CustomerListView {
  status: 'loading' | 'ready' | 'error';
  /** The last list that was loaded, also while it is loaded again. */
  data: readonly CustomerSummary[] | null;
  error: string;
}

export interface CustomerListSource {
  load(): Promise<readonly CustomerSummary[]>;
  version: Readable<number>;
  account: Readable<Pick<AccountSnapshot, 'account' | 'generation'>>;
  now(): number;
}

/** The book also changes on the user's other devices. */
const FRESH_MS = 10_000;

const nothing: CustomerListView = { status: 'loading', data: null, error: '' };

/** All customers of the signed-in account, loaded once for all who show them and again when the book changes. */
export function createCustomerList({ load, version, account, now }: CustomerListSource) {
  const view = createPublished(nothing);
  let owner = '';
  /** What the latest load is of, and when it began. */
  let latest = { version: -1, at: Number.NEGATIVE_INFINITY };
  let readers = 0;
  let stopFollowing = (): void => undefined;

  const ownerNow = (): string => {
    const { account: current, generation } = account.snapshot();
    return current ? `${generation}:${current.user.id}` : '';
  };

  const reload = async (): Promise<void> => {
    if (owner === '') return;
    const thisLoad = { version: version.snapshot(), at: now() };
    latest = thisLoad;
    view.set({ ...view.snapshot(), status: 'loading', error: '' });
    let result: CustomerListView;
    try {
      result = { status: 'ready', data: await load(), error: '' };
    } catch (error) {
      result = { status: 'error', data: view.snapshot().data, error: errorText(error) };
    }
    if (latest === thisLoad) view.set(result);
  };

  const follow = (): void => {
    const isSameOwner = owner === ownerNow();
    if (!isSameOwner) {
      owner = ownerNow();
      latest = { version: -1, at: Number.NEGATIVE_INFINITY };
      view.set(nothing);
    }
    if (latest.version !== version.snapshot()) void reload();
  };

  return {
    snapshot: view.snapshot,

    subscribe(listener: () => void): () => void {
      const leave = view.subscribe(listener);
      if (readers++ === 0) {
        const stops = [version.subscribe(follow), account.subscribe(follow)];
        stopFollowing = () => {
          for (const stop of stops) stop();
        };
        follow();
      }
      return () => {
        leave();
        if (--readers === 0) stopFollowing();
      };
    },

    reload: (): void => void reload(),

    /** For a screen that comes into view: loads again what is old or failed. */
    refresh(): void {
      const { status } = view.snapshot();
      if (status === 'error' || (status === 'ready' && now() - latest.at > FRESH_MS)) void reload();
    },
  };
}

export const customerList = createCustomerList({
  load: () => listCustomers(),
  version: customersVersion,
  account: accountController,
  now: Date.now,
});
