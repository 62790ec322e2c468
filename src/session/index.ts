// At once: it tells who is signed in.
import './account';

export { AccountController, type AccountSnapshot } from './AccountController';
export { AccountProvider, useAccount } from './AccountProvider';
export { accountController, accountService, deletionRecords } from './account';
export {
  type AccountAccess,
  accountRequestAccess,
  currentAccountAccess,
  recheckAccountAccess,
  sameAccountAccess,
} from './accountAccess';
export type { AccountService, CodeRequest } from './accountTransport';
export { EmailAuthError } from './authError';
export { type DeletionRecord, visibleDeletion } from './deletionRecords';
export { assertRequestActive, isRequestTimeout, withRequestDeadline } from './requestDeadline';
export { apiBaseUrl, authBaseUrl } from './serviceAddresses';
export {
  AccountChangedError,
  type ServiceReply,
  type ServiceRequest,
  serviceRequest,
} from './serviceRequest';
