import { expect, it } from 'vitest';
import { createAnnouncements } from './announcedCopies';

const copies = (count: number) =>
  Array.from({ length: count }, (_, index) => ({ entityId: `item${index}`, title: '会', at: '2026-01-01' }));

it('tells of each copy once, also after a restart', async () => {
  const stored = new Map<string, string>();
  const keyValue = {
    getItem: async (key: string) => stored.get(key) ?? null,
    setItem: async (key: string, value: string) => void stored.set(key, value),
  };
  const first = createAnnouncements('one', keyValue);
  first.announce(copies(1)); // too early: it isn't known yet what was announced
  await first.load();
  expect(first.snapshot().count).toBe(0);
  first.announce(copies(1));
  first.announce(copies(3));
  expect(first.snapshot().count).toBe(3);
  first.dismiss();
  first.announce(copies(4));
  expect(first.snapshot().count).toBe(1);

  const again = createAnnouncements('one', keyValue);
  await again.load();
  again.announce(copies(5));
  expect(again.snapshot().count).toBe(1);
  const other = createAnnouncements('other', keyValue);
  await other.load();
  other.announce(copies(5));
  expect(other.snapshot().count).toBe(5);
});
