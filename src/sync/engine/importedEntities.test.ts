import { expect, it } from 'vitest';
import { day, event, reminder } from '@/core/testItems';
import { entityKey, newLocalState } from '@/data';
import type { SyncChange } from '@/data/schemas';
import { importedEntities, recordedMedia } from './importedEntities';

const category = (id: string, name: string) => ({ id, name, colorId: 'teal', colorMode: 'fixed' }) as const;

/** Makes the ids new1, new2 and so on. */
const counter = (): (() => string) => {
  let count = 0;
  return () => {
    count += 1;
    return `new${count}`;
  };
};

const cloudWith = (value: ReturnType<typeof category>) => {
  const change: SyncChange = {
    kind: 'category',
    entityId: value.id,
    revision: 1,
    serverUpdatedAt: '2026-01-01T00:00:00.000Z',
    entity: { kind: 'category', value },
    operationId: 'operation',
  };
  return { changes: new Map([[entityKey('category', value.id), change]]) };
};

it('moves data to another account with all that ties them together', () => {
  const id = counter();
  const photoUri = 'file:///sea.jpg';
  const state = {
    ...newLocalState(id),
    sourceOwnerId: 'before',
    categories: [category('own', ' 工作 '), category('private', '私人')],
    events: [
      event({ categoryId: 'own', exceptions: { '2026-01-07': { patch: { categoryId: 'private' } } } }),
      reminder({ linkedEventId: 'event', reminderOffsetMinutes: 10 }),
    ],
    days: [
      day({ photoUri, linkedEventId: 'event' }),
      day({ id: 'gone', photoUri, linkedEventId: 'no event' }),
    ],
  };
  const media = recordedMedia(state, id);
  const target = { userId: 'after', cloud: cloudWith(category('theirs', '工作')), isInitialized: true, id };
  const { entities, files } = importedEntities({ ...state, media }, { ...target, mode: 'merge' });
  const [own, item, linked, first, second] = entities.map(({ value }) => value);
  expect(own).toMatchObject({ name: '私人' });
  expect(item).toMatchObject({
    categoryId: 'theirs',
    exceptions: { '2026-01-07': { patch: { categoryId: own?.id } } },
  });
  expect(linked).toMatchObject({ linkedEventId: item?.id });
  expect(files).toMatchObject([{ uri: photoUri, ownerId: 'after' }]);
  expect(first).toMatchObject({ linkedEventId: item?.id, mediaId: files[0]?.id });
  expect(second).toMatchObject({ linkedEventId: null, mediaId: files[0]?.id });
  expect(entities.every(({ value }) => value.id.startsWith('new'))).toBe(true);

  const replaced = importedEntities({ ...state, media }, { ...target, mode: 'replace' });
  expect(replaced).toMatchObject({ entities: [{ value: { name: '私人' } }], files: [] });
});
