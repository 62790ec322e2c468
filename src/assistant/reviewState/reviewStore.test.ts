import { expect, it } from 'vitest';
import { createLongTexts } from '@/data';
import { openDatabaseFile } from '@/platform/sqlite.node';
import { createQueue } from '@/state';
import { change, proposal } from '../testRecords';
import { toggleReview } from './reviewState';
import { createReview } from './reviewStore';

const [one, other] = [change({ id: 'one' }), change({ id: 'other' })];

function device() {
  const database = openDatabaseFile(':memory:');
  const texts = createLongTexts({ open: async () => database, queue: createQueue() });
  const written: string[][] = [];
  /** Opens the chat: its conversation comes a little later. */
  const open = async (current = proposal([one, other]), ownerId = 'u1') => {
    const store = createReview({
      getItem: texts.getItem,
      setItems: (items) => {
        written.push(Object.keys(items));
        return texts.setItems(items);
      },
    });
    store.follow(null, ownerId);
    await texts.getItem('');
    store.follow(current, ownerId);
    return store;
  };
  return { texts, written, open };
}

it('finds the choice again, also for a new version of the proposal', async () => {
  const { open } = device();
  const store = await open();
  store.set(toggleReview(store.snapshot(), other));
  expect((await open()).snapshot().selected).toEqual({ one: true, other: false });
  const next = proposal([one, other, change({ id: 'new' })], { version: 2 });
  expect((await open(next)).snapshot().selected).toEqual({ one: true, other: false, new: true });
});

it('writes the proposal once, and a tick alone', async () => {
  const { open, written } = device();
  const store = await open();
  store.set(toggleReview(store.snapshot(), other));
  expect(written.map((keys) => keys.length)).toEqual([2, 1]);
});

it('shows nothing of another user', async () => {
  const { open } = device();
  const store = await open();
  store.set(toggleReview(store.snapshot(), other));
  store.follow(null, 'u2');
  expect(store.snapshot().proposal).toBeNull();
  const theirs = await open(proposal([other], { ownerId: 'u2' }), 'u2');
  expect(theirs.snapshot().selected).toEqual({ other: true });
});

it('includes nothing when the choice can not be read', async () => {
  const { texts } = device();
  const broken = createReview({ getItem: async () => '{', setItems: texts.setItems });
  broken.follow(null, 'u1');
  await texts.getItem('');
  broken.follow(proposal([one, other]), 'u1');
  expect(broken.snapshot()).toMatchObject({ proposal: { id: 'proposal' }, selected: {} });
});
