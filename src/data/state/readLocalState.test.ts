import { describe, expect, it } from 'vitest';
import { day, event, reminder } from '@/core/testItems';
import type { SyncChange, SyncOperation } from '@/data/schemas';
import { t } from '@/i18n';
import { stateWith } from '../testStates';
import type { LocalState } from './localState';
import { readLocalState } from './readLocalState';

const at = '2026-01-05T08:00:00.000Z';
const binding = { userId: 'user', epoch: 'epoch', cursor: 9, lastSuccess: at };

const read = (values: object): LocalState => readLocalState(JSON.stringify({ ...stateWith(), ...values }));

const operation = (
  operationId: string,
  entityId: string,
  values: Partial<SyncOperation> = {},
): SyncOperation => ({
  operationId,
  entityId,
  kind: 'event',
  action: 'delete',
  entity: null,
  baseRevision: 0,
  predecessorId: null,
  deviceSequence: 1,
  clientModifiedAt: at,
  ...values,
});

const batch = (batchId: string, ...operations: unknown[]) => ({
  batchId,
  operations,
  ownerId: 'user',
  epoch: 'epoch',
});

const change = (entityId: string, values: Partial<SyncChange> = {}): SyncChange => ({
  kind: 'event',
  entityId,
  revision: 1,
  serverUpdatedAt: at,
  entity: null,
  operationId: 'operation',
  ...values,
});

describe('readLocalState', () => {
  it.each([
    ['sync.error.localDataUnreadable', { version: 2 }],
    ['sync.error.localDataUnreadable', { revision: -1 }],
    ['sync.error.localDataUnreadable', { events: {} }],
    ['sync.error.metadataUnreadable', { baseline: [] }],
    ['sync.error.metadataUnreadable', { heldCloud: null }],
    ['sync.error.baselineUnreadable', { binding: { ...binding, cursor: -1 } }],
    ['sync.error.recoveryUnreadable', { conflicts: undefined }],
    ['sync.error.importUnreadable', { import: { id: 'import' } }],
  ] as const)('fails with %s for a broken frame: %j', (key, values) => {
    expect(() => read(values)).toThrow(t(key));
  });

  it('reads a state of an older version', () => {
    const state = read({ heldCloud: undefined, mediaTrash: undefined, unreadable: undefined });
    expect(state).toMatchObject({ heldCloud: {}, mediaTrash: [], unreadable: [] });
  });

  it('sets unreadable parts aside and goes on with the rest', () => {
    const broken = event({ id: 'broken', title: '' });
    const linked = reminder({ id: 'linked', linkedEventId: 'broken' });
    const state = read({
      events: [event(), broken, linked, event({ title: '第二份' })],
      categories: [
        { id: 'a', name: '工作', colorId: 'future', colorMode: 'fixed' },
        { id: 'b', name: '工作', colorId: 5 },
      ],
      days: [
        day({ background: 'future', icon: 'future', decoration: 'future' }),
        day({ id: 'bad', overlay: 2 }),
      ],
      receipts: [{ executionId: 'receipt', version: 0 }],
      media: [{ id: 'photo', uri: '', ownerId: null }],
      conflicts: [{ entityId: 'old', title: '旧', at, entity: { kind: 'event', value: { id: 'old' } } }],
    });
    expect(state.events.map(({ id, title }) => [id, title])).toEqual([['event', event().title]]);
    expect(state.categories).toMatchObject([{ id: 'a', colorId: 'slate' }]);
    expect(state.days).toMatchObject([{ id: 'day', background: 'none', icon: null }]);
    expect(state.days[0]).not.toHaveProperty('decoration');
    expect(state.conflicts).toEqual([{ entityId: 'old', title: '旧', at }]);
    expect(state.unreadable.map(({ area, id, reason }) => [area, id, reason])).toEqual([
      ['event', 'broken', 'Invalid saved schedule.'],
      ['event', 'linked', 'Invalid saved schedule.'],
      ['event', 'event', 'Duplicate saved record.'],
      ['category', 'b', 'Invalid saved categories.'],
      ['day', 'bad', t('core.days.error.unreadableReload')],
      ['receipt', 'receipt', 'Saved execution records could not be read.'],
      ['media', 'photo', 'Saved photo record could not be read.'],
      ['conflict', 'old', 'A saved record could not be read.'],
    ]);
    expect(state.unreadable[0]?.value).toEqual(broken);
  });

  it('is at rest once it has read a state, even if the cloud brings an unreadable item back', () => {
    const broken = event({ id: 'broken', title: '' });
    const first = read({ events: [broken, event()] });
    expect(readLocalState(JSON.stringify(first))).toEqual(first);
    const again = readLocalState(JSON.stringify({ ...first, events: [...first.events, broken] }));
    expect(JSON.stringify(again)).toBe(JSON.stringify(first));
  });

  it('sets unsent changes aside with what they belong to or wait on', () => {
    const state = read({
      events: [event({ id: 'broken', title: '' })],
      outbox: [
        batch('unreadable', { ...operation('1', 'a'), action: 'future' }),
        batch('kept', operation('2', 'b')),
        batch('waits', operation('3', 'a', { predecessorId: '1' })),
        batch('belongs', operation('4', 'broken')),
      ],
    });
    expect(state.outbox.map(({ batchId }) => batchId)).toEqual(['kept']);
    expect(state.unreadable.slice(1)).toMatchObject([
      { id: 'unreadable', reason: 'A saved change could not be read.', keys: ['event:a'] },
      { id: 'waits', reason: 'A saved change waits on one that could not be read.', keys: ['event:a'] },
      {
        id: 'belongs',
        reason: 'A saved change belongs to an item that could not be read.',
        keys: ['event:broken'],
      },
    ]);
  });

  it('sends the changes to an item that came back after it was set aside', () => {
    const { unreadable } = read({ events: [event({ title: '' })] });
    const outbox = [batch('edit', operation('1', 'event'))];
    expect(read({ unreadable, events: [event()], outbox }).outbox).toEqual(outbox);
  });

  it('names every unsent entity for a batch that lost its operations', () => {
    const synced = event({ id: 'synced', colorId: null, revision: 0 });
    const state = read({
      events: [synced, event({ id: 'queued' }), event({ id: 'lost' })],
      baseline: { 'event:synced': change('synced', { entity: { kind: 'event', value: synced } }) },
      outbox: [{ batchId: 'broken' }, batch('kept', operation('1', 'queued'))],
    });
    expect(state.unreadable).toMatchObject([{ area: 'outbox', id: 'broken', keys: ['event:lost'] }]);
  });

  it.each([
    ['an entry of the cloud copy was lost', { baseline: { 'event:a': { ...change('a'), revision: 0 } } }],
    ['a held change can be read now', { heldCloud: { 'event:a': change('a') } }],
  ])('pulls everything again when %s', (_, values) => {
    expect(read({ binding, ...values })).toMatchObject({
      binding: { cursor: 0 },
      baseline: {},
      heldCloud: {},
    });
  });
});
