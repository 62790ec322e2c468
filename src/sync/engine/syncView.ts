import type { SyncEntity } from '@/data/schemas';

/** How far the device and the account's cloud data are in step. */
export type SyncStatus =
  | 'local-only'
  | 'awaiting-account-choice'
  | 'syncing'
  | 'synced'
  | 'offline-pending'
  | 'retrying'
  | 'paused-auth'
  | 'deleting-account';

/** Asks what becomes of the device's data under the signed-in account. */
export interface AccountDataChoice {
  /** Events, reminders and days on the device. */
  localCount: number;
  /** The same of the account; null until it is known. */
  cloudCount: number | null;
}

/** A change that the cloud could not take in, and that can be made again as a new item. */
export interface RecoverableCopy {
  entityId: string;
  title: string;
  at: string;
  /** What would be made again. */
  entity: SyncEntity;
}

/** What the screens know of the sync. */
export interface SyncView {
  status: SyncStatus;
  /** Changes on this device that the cloud doesn't have yet. */
  pending: number;
  /** When the device last had nothing left to send. */
  lastSuccess: string | null;
  /** Why the last run failed, or what it could not do; empty when all is well. */
  error: string;
  /** The account's cloud data could not be read. */
  needsAttention: boolean;
  choice: AccountDataChoice | null;
  recoverable: readonly RecoverableCopy[];
  online: boolean;
  /** The account's data are being read or compared while a choice is open. */
  checkingChoice: boolean;
  /** What failed while a choice was open: reading the account's data, or doing what was chosen. */
  choiceError: 'load' | 'apply' | null;
  /** The account has count days that the device doesn't show before it has their photos. */
  awaitsPhotos: boolean;
}

/** The same list for all, so that nobody is told of a new one. */
const noCopies: readonly RecoverableCopy[] = [];

/** A view of nobody's sync. */
export const idleView = {
  status: 'local-only',
  pending: 0,
  lastSuccess: null,
  error: '',
  needsAttention: false,
  choice: null,
  recoverable: noCopies,
  checkingChoice: false,
  choiceError: null,
  awaitsPhotos: false,
} as const satisfies Partial<SyncView>;
