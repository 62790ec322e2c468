/** The account without its screens, which tests in Node can't load. */
export type { AccountController, AccountSnapshot } from './AccountController';
export { accountController, accountService, deletionRecords } from './account';
export {
  type AccountAccess,
  accountRequestAccess,
  currentAccountAccess,
  recheckAccountAccess,
  sameAccountAccess,
} from './accountAccess';
export { EmailAuthError } from './authError';
export { type DeletionRecord, visibleDeletion } from './deletionRecords';
export { accountChoiceLocked, opensOnEmail } from './flow/accountChoice';
export { assertRequestActive, withRequestDeadline } from './requestDeadline';
export { apiBaseUrl, authBaseUrl } from './serviceAddresses';
