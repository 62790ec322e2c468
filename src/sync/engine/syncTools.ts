import type { LocalRepository, LocalState, PhotoDescriptor, PhotoUpload, SharedState } from '@/data';
import type { SyncTransport } from '../transport/syncTransport';
import type { SyncView } from './syncView';

/** Who is signed in, at one moment. */
export interface SyncAccess {
  userId: string | null;
  /** The account generation: a new one begins at every sign-out. */
  generation: number;
  /** Aborted when the network goes away; absent while there is none. */
  signal?: AbortSignal;
}

/** The access of a run that has something to do: somebody is signed in. */
export interface UserAccess extends SyncAccess {
  userId: string;
}

export interface SyncDependencies {
  repository: Pick<LocalRepository, 'read' | 'transact'>;
  transport: SyncTransport;
  /** Makes a new identifier. */
  id(): string;
  readPhoto(uri: string): Promise<PhotoUpload>;
  savePhoto(base64: string, descriptor: PhotoDescriptor): Promise<string>;
  /** Without it, every known photo counts as present. */
  hasPhoto?(uri: string): Promise<boolean>;
  /** Without it, no photo is ever deleted. */
  discardPhoto?(uri: string): void | Promise<void>;
  access(): SyncAccess;
}

/**
 * What a run is made of. Each tool fails with "ACCOUNT_CHANGED" once the run's account is no longer the signed-in one,
 * also when that happens while the tool works.
 */
export interface SyncTools {
  d: SyncDependencies;
  view(): SyncView;
  update(patch: Partial<SyncView>): void;
  /** Opens the account data choice, or renews it with what was counted. */
  choiceLoaded(localCount: number, cloudCount: number): void;
  guard(access: SyncAccess): void;
  read(access: SyncAccess): Promise<SharedState>;
  /** Calls the service, with a deadline. */
  request<R>(access: SyncAccess, call: (signal: AbortSignal) => Promise<R>): Promise<R>;
  /** Changes the local state without queueing the change for the cloud. */
  transaction<R>(access: SyncAccess, change: (state: LocalState, before: SharedState) => R): Promise<R>;
}
