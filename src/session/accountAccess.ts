import { type TextKey, t } from '@/i18n';
import type { AccountSnapshot } from './AccountController';

/** The credentials of one request, and the account that it was made for. */
export interface AccountAccess {
  captured: AccountSnapshot;
  requestOptions: RequestInit;
}

let readSnapshot = (): AccountSnapshot => ({
  account: null,
  ready: false,
  status: 'guest',
  error: '',
  generation: 0,
  pendingSetupUserId: null,
});
let readOptions = async (): Promise<RequestInit> => ({});
let refresh = (): void => undefined;

/** Ties the service clients to the account controller; called once, when it is made. */
export function configureAccountAccess(
  snapshot: () => AccountSnapshot,
  options: () => Promise<RequestInit>,
  refreshAccount: () => void,
): void {
  readSnapshot = snapshot;
  readOptions = options;
  refresh = refreshAccount;
}

export const currentAccountAccess = (): AccountSnapshot => readSnapshot();

/** Whether the account is still the one that a request was made for. */
export function sameAccountAccess(captured: AccountSnapshot): boolean {
  const current = readSnapshot();
  return current.generation === captured.generation && current.account?.user.id === captured.account?.user.id;
}

const accessError = (key: TextKey, code: string): Error => Object.assign(new Error(t(key)), { code });

/** What a request to the service needs; fails without an account. */
export async function accountRequestAccess(): Promise<AccountAccess> {
  const captured = readSnapshot();
  if (!captured.account) throw accessError('account.error.signInToContinue', 'AUTH_REQUIRED');
  const requestOptions = await readOptions();
  if (!sameAccountAccess(captured)) throw accessError('account.error.accountChanged', 'ACCOUNT_CHANGED');
  return { captured, requestOptions };
}

/** Confirms the account anew, after the service refused its session. */
export const recheckAccountAccess = (): void => refresh();
