import { expect, it, vi } from 'vitest';
import { createLayerStore } from './layerStore';

it('a record set again keeps its place, and only real changes are told', () => {
  const store = createLayerStore<string, { id: string; text: string }>();
  const listener = vi.fn();
  store.subscribe(listener);
  store.set({ id: 'a', text: 'one' });
  store.set({ id: 'b', text: 'two' });
  store.set({ id: 'a', text: 'three' });
  const list = store.get();
  store.remove('c');
  expect(store.get()).toBe(list);
  expect(list.map(({ text }) => text)).toEqual(['three', 'two']);
  expect(listener).toHaveBeenCalledTimes(3);
});
