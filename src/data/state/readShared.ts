import { freezeShared } from '../json/freeze';
import { rememberShared } from '../records/savedSchedule';
import type { SharedState } from './localState';
import { readDocument } from './readLocalState';

/** What earlier readings gave away. Nobody can have altered it since, so it needs no second reading. */
const read = new WeakSet<object>();

/** Reads a document, which the caller gives away with it. Parts of earlier states are taken as they are. */
export const readShared = (document: unknown): SharedState => {
  const state = freezeShared(readDocument(document, read));
  rememberShared(state.events);
  return state;
};
