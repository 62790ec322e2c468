import {
  accountController,
  accountRequestAccess,
  currentAccountAccess,
  sameAccountAccess,
  serviceRequest,
} from '@/session';

/** The signed-in account and its way to the service, as everything of the assistant uses them. */
export interface AssistantAccount {
  current: typeof currentAccountAccess;
  /** Whether the account is still the one that was current then. */
  isSame: typeof sameAccountAccess;
  access: typeof accountRequestAccess;
  request: typeof serviceRequest;
  subscribe(listener: () => void): () => void;
}

export const assistantAccount: AssistantAccount = {
  current: currentAccountAccess,
  isSame: sameAccountAccess,
  access: accountRequestAccess,
  request: serviceRequest,
  subscribe: accountController.subscribe,
};
