import { expect, it } from 'vitest';
import { asidePhotoReferences } from './setAside';

it('finds the photos that a set-aside value names down to the sixth level', () => {
  const nested = (depth: number, value: object): object =>
    depth === 0 ? value : { part: nested(depth - 1, value) };
  const aside = [
    nested(6, { photoUri: 'found' }),
    nested(7, { photoUri: 'too deep' }),
    [{ mediaId: 'media' }],
  ];
  const records = aside.map((value) => ({ area: 'outbox', id: null, reason: '', value }));
  expect(asidePhotoReferences(records)).toEqual({ uris: new Set(['found']), mediaIds: new Set(['media']) });
});
