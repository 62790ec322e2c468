import { expect, it } from 'vitest';
import { event } from '../testItems';
import { expectedRevision } from './expectedRevision';

it('an item may be edited as long as only its revision was raised since it was opened', () => {
  const seen = event({ note: '带伞', exceptions: { '2026-01-05': { done: '2026-01-05T01:00:00.000Z' } } });
  const { note, ...others } = seen;
  const answered = { revision: 1, note, ...others };
  expect(expectedRevision([answered], seen)).toBe(1);
  expect(expectedRevision([{ ...answered, title: '改过' }], seen)).toBe(0);
  expect([expectedRevision([], seen), expectedRevision([answered], null)]).toEqual([0, 0]);
});
