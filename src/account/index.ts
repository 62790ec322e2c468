export type { AccountController, AccountSnapshot } from './AccountController';
export { AccountProvider, useAccount } from './AccountProvider';
export { accountController } from './account';
export {
  type AccountAccess,
  accountRequestAccess,
  currentAccountAccess,
  recheckAccountAccess,
  sameAccountAccess,
} from './accountAccess';
export { EmailAuthError } from './authError';
export { assertRequestActive, withRequestDeadline } from './requestDeadline';
export { apiBaseUrl, authBaseUrl } from './serviceAddresses';
