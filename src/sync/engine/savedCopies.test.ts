import { expect, it } from 'vitest';
import { event, reminder } from '@/core/testItems';
import { copyOf, withSavedCopies } from './savedCopies';

const copies = (count: number, at: string) =>
  Array.from({ length: count }, (_, index) =>
    copyOf({ kind: 'event', value: event({ id: `${at} ${index}` }) }, at),
  );

it('keeps the newest copy of each item, and all of a run however many they are', () => {
  const old = copies(40, '2026-01-01');
  const [changed] = old;
  const again = { ...changed, entityId: '2026-01-01 39', title: '又改了', at: '2026-01-02' };
  const added = [again, ...copies(60, '2026-01-02')];
  expect(withSavedCopies(old, added, '2026-01-02')).toEqual(added);
  expect(withSavedCopies(old, [again], '2026-01-02')).toEqual([...old.slice(0, 39), again]);
});

it('gives up an event only with its reminders', () => {
  const old = copies(49, '2026-01-01');
  const linked = copyOf({ kind: 'event', value: reminder({ linkedEventId: '2026-01-01 0' }) }, '2026-01-01');
  const added = copies(1, '2026-01-02');
  expect(withSavedCopies([...old, linked], added, '2026-01-02')).toEqual([...old.slice(1), ...added]);
});
