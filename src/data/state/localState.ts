import type { MatterDay, ScheduleItem } from '@/core';
import type { SyncBatch, SyncChange, SyncEntity, SyncOperation } from '@/data/schemas';
import type { Shared } from '../json/copies';
import type { EventCategory } from '../records/categories';
import type { ExecutionReceipt } from '../records/executionReceipts';

/** An entity's kind, a colon and its id. */
export type EntityKey = string;

/** The account and cloud generation that the local copy follows. */
export interface SyncBinding {
  userId: string;
  epoch: string;
  /** The cloud revision up to which changes have been pulled. */
  cursor: number;
  lastSuccess: string | null;
}

/** Unsent local changes of one transaction. Only the id, the approval and the operations are sent. */
export interface OutboxBatch {
  batchId: string;
  operations: SyncOperation[];
  ownerId: string | null;
  epoch: string | null;
  /** Why the batch is held back; absent on one that may be sent. */
  blocked?: string;
  assistantApproval?: string;
}

export interface MediaRecord {
  id: string;
  uri: string;
  ownerId: string | null;
  /** Since when no entity refers to the photo. */
  unreferencedAt?: string;
}

/** An account data choice being applied. While it stands, local changes are refused. */
export interface AccountImport {
  id: string;
  targetId: string;
  epoch: string;
  localRevision: number;
  mode: 'merge' | 'replace';
  entities: SyncEntity[];
  files: MediaRecord[];
  cursor: number;
  batch: SyncBatch | null;
}

/** A local change that the cloud superseded, kept so that the user can restore it. */
export interface SavedCopy {
  entityId: string;
  title: string;
  at: string;
  entity?: SyncEntity;
}

/** A stored part that can't be read, kept exactly as it was stored. */
export interface SetAsideRecord {
  area: string;
  id: string | null;
  reason: string;
  value: unknown;
  /** The entities that an unreadable batch touched. */
  keys?: EntityKey[];
}

/** Everything that the app stores about the user's schedule on this device: one JSON document. */
export interface LocalState {
  version: 1;
  /** Raised by every transaction that changes the document. */
  revision: number;
  deviceId: string;
  /** The last device sequence number given to an operation. */
  sequence: number;
  /** Whether each list has been filled once. */
  initialized: { events: boolean; categories: boolean };
  events: ScheduleItem[];
  categories: EventCategory[];
  days: MatterDay[];
  receipts: ExecutionReceipt[];
  /** Whether the events may have changed since the reminders were last planned from them. */
  notificationsPending: boolean;
  /** The account whose cloud data the local entities are. */
  sourceOwnerId: string | null;
  binding: SyncBinding | null;
  outbox: OutboxBatch[];
  /** The last cloud version of each entity that the device has taken in. */
  baseline: Record<EntityKey, SyncChange>;
  /** Cloud changes that this version can't read, as received. */
  heldCloud: Record<EntityKey, unknown>;
  media: MediaRecord[];
  /** Photo files still to be deleted. */
  mediaTrash: string[];
  import: AccountImport | null;
  conflicts: SavedCopy[];
  unreadable: SetAsideRecord[];
}

/**
 * The state as all its readers share it: nobody may alter it, and in development it is frozen. What did not change is
 * the same object in one state and the next.
 */
export type SharedState = Shared<LocalState>;

/** The block reason of changes to an entity that the cloud holds in a newer form. */
export const NEWER_CLOUD_VERSION = 'NEWER_CLOUD_VERSION';

export const entityKey = (kind: string, id: string): EntityKey => `${kind}:${id}`;

/** A deep copy as storage would give it back: fields without a value are left out. */
export const clone = <T>(value: T): T => JSON.parse(JSON.stringify(value));

export const newLocalState = (createId: () => string): LocalState => ({
  version: 1,
  revision: 0,
  deviceId: createId(),
  sequence: 0,
  initialized: { events: false, categories: false },
  events: [],
  categories: [],
  days: [],
  receipts: [],
  notificationsPending: true,
  sourceOwnerId: null,
  binding: null,
  outbox: [],
  baseline: {},
  heldCloud: {},
  media: [],
  mediaTrash: [],
  import: null,
  conflicts: [],
  unreadable: [],
});
