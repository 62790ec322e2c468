import { useSyncExternalStore } from 'react';

/** What the screens follow: `snapshot` stays the same object until something changed. */
export interface Readable<Value> {
  snapshot(): Value;
  subscribe(listener: () => void): () => void;
}

/** The one shape of the app's long-lived stores. */
export interface Store<Value> extends Readable<Value> {
  /** Reads and follows what the store shows, until the returned function is called. */
  start(): () => void;
  /** Ends when every read and change asked for so far has settled; never fails. */
  drained(): Promise<void>;
}

/** The store's present value; the screen is drawn again when it changes. */
export function useStore<Value>(store: Readable<Value>): Value;
/** A part of it: `useStore(layers, (list) => list.length > 0)` draws again only when that part changes. */
export function useStore<Value, Part>(store: Readable<Value>, select: (value: Value) => Part): Part;
export function useStore(store: Readable<unknown>, select = (value: unknown) => value): unknown {
  const part = () => select(store.snapshot());
  return useSyncExternalStore(store.subscribe, part, part);
}
