import { expect, it } from 'vitest';
import type { z } from 'zod';
import {
  deletionReceiptSchema,
  MAX_SYNC_PHOTO_BYTES,
  mediaDescriptorSchema,
  mediaPrepareSchema,
  syncBatchSchema,
  syncCategorySchema,
  syncChangeSchema,
  syncDaySchema,
  syncIdSchema,
  syncOperationSchema,
  syncPageReplySchema,
  syncPageSchema,
  syncPushReplySchema,
  syncPushResultSchema,
  syncPushSchema,
  syncStatusReplySchema,
  syncStatusSchema,
} from '.';
import { category, day, item, messages, problems } from './testRecords';

const operation = {
  operationId: 'operation',
  entityId: 'item',
  kind: 'event',
  action: 'upsert',
  entity: { kind: 'event', value: item },
  baseRevision: 0,
  predecessorId: null,
  deviceSequence: 1,
  clientModifiedAt: '2026-03-01T08:00:00+08:00',
};
const batch = { batchId: 'batch', operations: [operation] };
const change = {
  kind: 'day',
  entityId: 'day',
  revision: 1,
  serverUpdatedAt: '2026-03-01T00:00:00Z',
  entity: { kind: 'day', value: day },
  operationId: 'operation',
};
const page = { epoch: 'epoch', waterline: 5, next: null, changes: [change], complete: true };
const receipt = { batchId: 'batch', outcome: 'accepted', revision: 5, operationIds: ['operation'] };
const pushed = { epoch: 'epoch', revision: 5, receipts: [receipt] };
const push = { protocolVersion: 1, epoch: 'epoch', deviceId: 'device', batches: [batch] };
const status = { protocolVersion: 1, epoch: 'epoch', revision: 5, initialized: true, liveCount: 3 };
const media = {
  mediaId: '0b0a1c2d-0000-4000-8000-0123456789ab',
  contentType: 'image/jpeg',
  bytes: MAX_SYNC_PHOTO_BYTES,
  sha256: 'a'.repeat(64),
};
const numbered = (count: number) =>
  Array.from({ length: count }, (_, index) => ({ ...operation, operationId: `operation-${index}` }));

it.each<[string, z.ZodType, unknown]>([
  ['operation', syncOperationSchema, operation],
  ['deletion', syncOperationSchema, { ...operation, action: 'delete', entity: null }],
  ['batch of 10000', syncBatchSchema, { ...batch, operations: numbered(10000) }],
  ['push', syncPushSchema, push],
  ['change', syncChangeSchema, change],
  ['deleted entity', syncChangeSchema, { ...change, entity: null }],
  ['page', syncPageSchema, page],
  ['push result', syncPushResultSchema, pushed],
  ['status', syncStatusSchema, status],
  ['photo', mediaPrepareSchema, media],
  ['stored photo', mediaDescriptorSchema, { ...media, state: 'ready', updatedAt: '2026-03-01T00:00:00Z' }],
  ['day of an impossible date', syncDaySchema, { ...day, targetDate: '2026-02-30' }],
])('accepts a %s as it is', (_, schema, value) => {
  expect(schema.parse(value)).toEqual(value);
});

it.each<[string[], z.ZodType, object, object]>([
  [['operations'], syncBatchSchema, batch, { operations: [] }],
  [['operations'], syncBatchSchema, batch, { operations: numbered(10001) }],
  [['batches'], syncPushSchema, push, { batches: Array(21).fill(batch) }],
  [['protocolVersion'], syncPushSchema, push, { protocolVersion: 2 }],
  [['id'], syncDaySchema, day, { id: 'x'.repeat(181) }],
  [['blur', 'overlay'], syncDaySchema, day, { blur: 21, overlay: 0.2 }],
  [['note'], syncDaySchema, day, { note: undefined }],
  [['revision'], syncDaySchema, day, { revision: 0 }],
  [['photoFrame.height'], syncDaySchema, day, { photoFrame: { width: 1, height: 0, scale: 1, x: 0, y: 0 } }],
  [['name'], syncCategorySchema, category, { name: '  ' }],
  [['colorId'], syncCategorySchema, category, { colorId: 'ocean' }],
  [['bytes'], mediaPrepareSchema, media, { bytes: MAX_SYNC_PHOTO_BYTES + 1 }],
  [['sha256'], mediaPrepareSchema, media, { sha256: 'A'.repeat(64) }],
])('finds fault with %j', (expected, schema, valid, change) => {
  expect(problems(schema, { ...valid, ...change })).toEqual(expected);
});

it('names the unknown keys of a change with their places, all at once', () => {
  const entity = {
    kind: 'event',
    value: { ...item, mood: 1, repeat: { frequency: 'none', skip: true, zone: 'x' } },
    seen: false,
  };
  expect(
    problems(syncChangeSchema, { ...change, kind: 'event', entityId: 'item', entity, by: 'me' }),
  ).toEqual(['entity.value.repeat: skip,zone', 'entity.value: mood', 'entity: seen', ': by']);
});

const disagreement = 'Operation identity and payload must agree.';

it.each<[z.ZodType, unknown, string]>([
  [syncOperationSchema, { ...operation, action: 'delete' }, disagreement],
  [syncOperationSchema, { ...operation, entity: null }, disagreement],
  [syncOperationSchema, { ...operation, kind: 'day' }, disagreement],
  [syncOperationSchema, { ...operation, entityId: 'other' }, disagreement],
  [syncChangeSchema, { ...change, entityId: 'other' }, 'Change identity and payload must agree.'],
  [syncBatchSchema, { ...batch, operations: [operation, operation] }, 'Duplicate operation IDs.'],
  [syncIdSchema, 'constructor', 'Reserved identity.'],
  [syncPageSchema, { ...page, next: 'token' }, 'Invalid continuation.'],
  [syncPageReplySchema, { ...page, complete: false }, 'Invalid continuation.'],
])('%# refuses what does not fit together', (schema, value, expected) => {
  expect(messages(schema, value)).toEqual([expected]);
});

it('returns a category with its name trimmed', () => {
  expect(syncCategorySchema.parse({ ...category, name: ' 工作 ' })).toEqual(category);
});

it('reads the replies of a newer service', () => {
  const newer = { ...pushed, receipts: [{ ...receipt, outcome: 'deferred', until: 1 }], hint: 1 };
  expect(syncPushResultSchema.safeParse(newer).success).toBe(false);
  expect(syncPushReplySchema.parse(newer)).toEqual({
    ...pushed,
    receipts: [{ ...receipt, outcome: 'deferred' }],
  });
  expect(syncStatusReplySchema.parse({ ...status, protocolVersion: 2, hint: 1 })).toEqual({
    ...status,
    protocolVersion: 2,
  });
  expect(syncPageReplySchema.parse({ ...page, changes: [{ kind: 'mood' }, 7], hint: 1 })).toEqual({
    ...page,
    changes: [{ kind: 'mood' }, 7],
  });
  const deletion = { receipt: 'r'.repeat(32), state: 'complete', onlineCompletedAt: null };
  expect(deletionReceiptSchema.parse({ ...deletion, hint: 1 })).toEqual(deletion);
});
