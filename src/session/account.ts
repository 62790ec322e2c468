import { randomUUID } from '@/platform/identity';
import * as keyValue from '@/platform/keyValue';
import { secureStore } from '@/platform/secureStore';
import { serviceFetch } from '@/platform/serviceFetch';
import { AccountController } from './AccountController';
import { configureAccountAccess } from './accountAccess';
import { createAccountTransport } from './accountTransport';
import { createDeletionRecords } from './deletionRecords';
import { apiBaseUrl, authBaseUrl } from './serviceAddresses';

const SAVED_KEY = `wrenfold:account:v1:${apiBaseUrl}`;

export const deletionRecords = createDeletionRecords(keyValue);

export const accountService = createAccountTransport({
  apiBase: apiBaseUrl,
  authBase: authBaseUrl,
  secureStore,
  request: serviceFetch,
  newId: randomUUID,
  deletions: deletionRecords,
});

/** The one account of the device. */
export const accountController = new AccountController({
  transport: accountService.accountTransport,
  reportLocale: (account) => void accountService.reportAppLocale(account),
  read: () => keyValue.getItem(SAVED_KEY),
  write: (text) => keyValue.setItem(SAVED_KEY, text),
});

configureAccountAccess(
  accountController.getSnapshot,
  accountService.accountRequestOptions,
  () => void accountController.refresh(),
);
