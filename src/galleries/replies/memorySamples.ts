/*
 * Lists the memory notes that a reply can carry, from a first note to memory that is full or off.
 * Entries start as done and undoable, and each sample overrides what differs. The sample names
 * matter too: MemoryGallery makes the undo fail by looking for 'Undo fails'.
 */
import type { B2Block, B2MemoryEntry } from '@/data/schemas';
import { type Samples, samplesOf } from './samples';

export type MemoryNote = Extract<B2Block, { type: 'memory' }>;

/**
 * The id comes from the action, so two entries with the same action in one block need an id of
 * their own in values: undo goes by id.
 */
const note = (
  action: B2MemoryEntry['action'],
  text: string,
  values: Partial<B2MemoryEntry> = {},
): B2MemoryEntry => ({ id: `${action}-note`, action, text, state: 'done', undoable: true, ...values });

const memory = (...entries: B2MemoryEntry[]): MemoryNote => ({ type: 'memory', entries });

const remembered = note('remembered', 'Prefers meetings in the morning');

/** What the assistant can say of its memory. */
export const memoryNotes: Samples<MemoryNote> = samplesOf({
  'First note': { ...memory(remembered), intro: true },
  'Update + forget': memory(
    note('updated', 'Works from home on Fridays', { previousText: 'Works from home on Mondays' }),
    note('forgot', 'Is learning to swim'),
  ),
  Undone: memory({ ...remembered, state: 'undone', undoable: false }),
  'Undo fails': memory(remembered),
  'Made room': memory(note('forgot', 'Parks behind the office', { reason: 'room' }), remembered),
  Full: memory(note('not_remembered', 'Takes the train at 8:10', { reason: 'full', undoable: false })),
  Off: memory(note('not_remembered', 'Is a vegetarian', { reason: 'off', undoable: false })),
});
