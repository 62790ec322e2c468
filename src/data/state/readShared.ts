import { freezeShared } from '../json/freeze';
import { knowShared, rememberShared } from '../records/savedSchedule';
import type { LocalState, SharedState } from './localState';
import { readDocument } from './readLocalState';

/** What earlier readings gave away. Nobody can have altered it since, so it needs no second reading. */
const read = new WeakSet<object>();

/** Reads a document, which the caller gives away with it. Parts of earlier states are taken as they are. */
export const readShared = (document: unknown): SharedState => {
  const state = freezeShared(readDocument(document, read));
  rememberShared(state.events);
  return state;
};

/** Takes a document over that was read before it was stored, by the very code that runs here. */
export const takeShared = (document: LocalState): SharedState => {
  const { events, categories, days, receipts, outbox, baseline, heldCloud, media, mediaTrash, conflicts } =
    document;
  const lists = [events, categories, days, receipts, outbox, media, mediaTrash, conflicts];
  const records = [baseline, heldCloud, ...outbox, ...Object.values(baseline), ...Object.values(heldCloud)];
  for (const part of [...lists, ...records, document.import]) {
    if (typeof part === 'object' && part !== null) read.add(part);
  }
  knowShared(events);
  return freezeShared(document);
};
