import { entityKey, localEntities, type SharedState, type StateChange } from '@/data';
import { type SyncEntity, type SyncOperation, syncPushReplySchema, syncPushSchema } from '@/data/schemas';
import type { Written } from './editOnce';
import type { TestDevice } from './TestDevice';

interface Entry extends Written {
  device: TestDevice;
  /** When it reached the cloud; 0 until then. Among those of one field the last one holds. */
  arrived: number;
  /** Its own user deleted the item, or emptied the device. */
  isGivenUp: boolean;
}

const textOf = (entity: SyncEntity | null | undefined, field: string): unknown =>
  Reflect.get(Object(entity?.value), field);

const lastOf = (entries: readonly Entry[]): Entry | undefined =>
  [...entries].sort((one, other) => other.arrived - one.arrived)[0];

const byKey = (entities: readonly SyncEntity[]) =>
  new Map(entities.map((entity) => [entityKey(entity.kind, entity.value.id), entity]));

const keysIn = (state: SharedState): string[] => [...byKey(localEntities(state)).keys()];

/** Knows everything that the users of some devices wrote and deleted, and when it reached the cloud. */
export function openLedger(devices: readonly TestDevice[]) {
  const entries: Entry[] = [];
  const seen = new Set<string>();
  /** When the deletion of an item reached the cloud. */
  const deleted = new Map<string, number>();
  /** Deletions that no device has forgotten. */
  const removals = new Map<string, TestDevice>();
  /** The event of each linked reminder, which goes with it. */
  const parents = new Map<string, string>();

  const giveUp = (device: TestDevice, isMeant: (entry: Entry) => boolean): void => {
    for (const entry of entries) if (entry.device === device && isMeant(entry)) entry.isGivenUp = true;
  };
  const follow = (device: TestDevice, { before, after, mode }: StateChange): void => {
    if (mode !== 'local') return;
    const left = new Set(keysIn(after));
    for (const key of keysIn(before)) {
      if (left.has(key)) continue;
      removals.set(key, device);
      giveUp(device, (entry) => entry.key === key);
    }
  };
  const arrive = (device: TestDevice, { operationId, kind, entityId, entity }: SyncOperation): void => {
    if (seen.has(operationId)) return;
    seen.add(operationId);
    const key = entityKey(kind, entityId);
    if (!entity) {
      if (!deleted.has(key)) deleted.set(key, seen.size);
      return;
    }
    if (entity.kind === 'event' && entity.value.linkedEventId) {
      parents.set(key, entityKey('event', entity.value.linkedEventId));
    }
    for (const entry of entries) {
      const isThis = entry.device === device && entry.key === key && entry.arrived === 0;
      if (isThis && textOf(entity, entry.field) === entry.text) entry.arrived = seen.size;
    }
  };
  for (const device of devices) {
    device.onChange = (change) => follow(device, change);
    device.onReply = ({ path, body }, reply) => {
      if (path !== '/sync/push' || !reply.ok) return;
      const { receipts } = syncPushReplySchema.parse(reply.body);
      syncPushSchema.parse(body).batches.forEach(({ operations }, index) => {
        if (receipts[index]?.outcome === 'invalid') return;
        for (const operation of operations) arrive(device, operation);
      });
    };
  }

  return {
    add: (device: TestDevice, written: readonly Written[]): void => {
      entries.push(...written.map((entry) => ({ ...entry, device, arrived: 0, isGivenUp: false })));
    },

    /** Their user empties a device, with all that it has not sent. */
    empty: (device: TestDevice): void => {
      giveUp(device, () => true);
      for (const [key, remover] of removals) if (remover === device) removals.delete(key);
    },

    /** What somebody wrote and is gone though nobody wrote over it or deleted it, and what was deleted in vain. */
    losses(found: readonly SyncEntity[]): string[] {
      const live = byKey(found);
      const texts = new Set(found.flatMap(({ value }) => Object.values(value)));
      const isLost = (entry: Entry): boolean => {
        const { key, field, device, arrived, isGivenUp } = entry;
        const all = entries.filter((other) => other.key === key && other.field === field);
        const later = all.slice(all.indexOf(entry)).filter((other) => other.device === device);
        if (live.has(key)) {
          if (arrived > 0) return textOf(live.get(key), field) !== lastOf(all)?.text;
          return !isGivenUp && !later.some((other) => other.arrived > 0);
        }
        // A reminder that was restored after its deletion still goes with its event.
        const gone = Math.max(deleted.get(key) ?? 0, deleted.get(parents.get(key) ?? '') ?? 0);
        // What came too late was kept as a copy, which is a new item by now.
        const isKept = ({ text, arrived }: Entry) => texts.has(text) || (arrived > 0 && arrived < gone);
        return !isGivenUp && !later.some(isKept);
      };
      return [
        ...entries.filter(isLost).map(({ key, field, text }) => `${key} ${field} ${text}`),
        ...[...removals.keys(), ...deleted.keys()].filter((key) => live.has(key)),
      ];
    },
  };
}
