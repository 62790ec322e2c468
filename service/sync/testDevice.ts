import { randomUUID } from 'node:crypto';
import type { ScheduleItem } from '@/core';
import {
  type SyncBatch,
  type SyncChange,
  type SyncDay,
  type SyncEntity,
  type SyncOperation,
  syncPageSchema,
  syncPushResultSchema,
  syncStatusSchema,
} from '@/data/schemas';
import { day, item } from '@/data/schemas/testRecords';
import type { ServiceReply } from '../calls/answerRequest';
import type { openServiceInProcess } from '../inProcess';

export const eventOf = (id: string, values: Partial<ScheduleItem> = {}): SyncEntity => ({
  kind: 'event',
  value: { ...item, revision: 1, ...values, id },
});
export const reminderOf = (
  id: string,
  linkedEventId: string,
  values: Partial<ScheduleItem> = {},
): SyncEntity =>
  eventOf(id, { itemType: 'reminder', reminders: [0], linkedEventId, reminderOffsetMinutes: 10, ...values });
export const dayOf = (id: string, values: Partial<SyncDay> = {}): SyncEntity => ({
  kind: 'day',
  value: { ...day, ...values, id },
});

const operationOf = (entity: SyncEntity, values: Partial<SyncOperation>): SyncOperation => ({
  operationId: randomUUID(),
  entityId: entity.value.id,
  kind: entity.kind,
  action: 'upsert',
  entity,
  baseRevision: 0,
  predecessorId: null,
  deviceSequence: 1,
  clientModifiedAt: '2026-12-23T08:00:00.000Z',
  ...values,
});
export const upsert = (entity: SyncEntity, baseRevision = 0, values: Partial<SyncOperation> = {}) =>
  operationOf(entity, { baseRevision, ...values });
export const removal = (entity: SyncEntity, baseRevision = 0) =>
  operationOf(entity, { baseRevision, action: 'delete', entity: null });

export const batchOf = (...operations: SyncOperation[]): SyncBatch => ({ batchId: randomUUID(), operations });

/** A device that speaks the protocol, holds every reply to its strict schema and keeps nothing. */
export function newDevice(
  service: ReturnType<typeof openServiceInProcess>,
  user: { headers: Record<string, string> },
  deviceId = randomUUID(),
) {
  const call = (method: string, path: string, body?: unknown, headers = {}): Promise<ServiceReply> =>
    service.request({
      method,
      path: `/api/v1/sync/${path}`,
      headers: { ...user.headers, ...headers },
      body,
    });
  const status = async () => syncStatusSchema.parse((await call('GET', 'status')).body);
  const tryPush = async (batches: unknown[], headers = {}, values = {}): Promise<ServiceReply> => {
    const { epoch } = await status();
    return call('POST', 'push', { protocolVersion: 1, epoch, deviceId, batches, ...values }, headers);
  };
  const push = async (...batches: unknown[]) => syncPushResultSchema.parse((await tryPush(batches)).body);

  /** All pages of one pull. */
  const pull = async (cursor = 0, betweenPages = async (): Promise<unknown> => undefined) => {
    const { epoch } = await status();
    let page = syncPageSchema.parse((await call('POST', 'pull', { epoch, cursor, full: cursor === 0 })).body);
    const changes: SyncChange[] = [...page.changes];
    while (page.next !== null) {
      await betweenPages();
      page = syncPageSchema.parse((await call('POST', 'page', { token: page.next })).body);
      changes.push(...page.changes);
    }
    return { changes, waterline: page.waterline };
  };
  /** What the cloud holds of an entity. */
  const read = async (id: string) =>
    (await pull()).changes.find(({ entityId }) => entityId === id)?.entity?.value;

  return { call, status, tryPush, push, pull, read };
}
