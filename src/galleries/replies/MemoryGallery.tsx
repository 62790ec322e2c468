/*
 * Shows the memory samples behind a switch and imitates undo in local state. An undo waits, then
 * either rejects or records the entry's id, from which the next render derives the undone look.
 */
import { useState } from 'react';
import { MemoryBlock } from '@/assistant';
import type { B2MemoryEntry } from '@/data/schemas';
import { type MemoryNote, memoryNotes } from './memorySamples';
import { SampleSwitch } from './SampleSwitch';

const UNDO_MS = 400;

const undoneEntry = (entry: B2MemoryEntry): B2MemoryEntry => ({ ...entry, state: 'undone', undoable: false });

const Note = ({ note, fails }: { note: MemoryNote; fails: boolean }) => {
  const [undone, setUndone] = useState<readonly string[]>([]);
  const undo = async (id: string): Promise<void> => {
    await new Promise((resolve) => setTimeout(resolve, UNDO_MS));
    // Rejects before the id is stored, so the entry keeps its old state.
    if (fails) throw new Error('offline');
    setUndone((ids) => [...ids, id]);
  };
  // Derived at render; the shared sample itself is not changed.
  const entries = note.entries.map((entry) => (undone.includes(entry.id) ? undoneEntry(entry) : entry));
  return <MemoryBlock block={{ ...note, entries }} onUndo={undo} disabled={false} />;
};

/** What the assistant says of its memory, with an undo that takes a moment. */
export const MemoryGallery = () => (
  <SampleSwitch samples={memoryNotes}>
    {(note, name) => <Note note={note} fails={name === 'Undo fails'} />}
  </SampleSwitch>
);
