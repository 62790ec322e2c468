import { entityKey } from '@/data';
import { type SyncEntity, syncPushReplySchema, syncPushSchema } from '@/data/schemas';
import type { Written } from './randomUse';
import type { TestDevice } from './TestDevice';

interface Entry extends Written {
  device: TestDevice;
  /** When it reached the cloud; among those of one field the last one holds. */
  arrived?: number;
  isWiped?: boolean;
  /** The same device deleted the item. */
  isDropped?: boolean;
}

const textOf = (entity: SyncEntity | null | undefined, field: string): unknown =>
  field.split('.').reduce<unknown>((part, name) => Reflect.get(Object(part), name), entity?.value);

/** Knows everything that the users wrote, and when it reached the cloud. */
export function openLedger(devices: readonly TestDevice[]) {
  const entries: Entry[] = [];
  const seen = new Set<string>();
  const deleted = new Map<string, number>();
  /** The event of each linked reminder: it goes with it. */
  const parents = new Map<string, string>();
  let arrivals = 0;

  for (const device of devices) {
    device.onReply = ({ path, body }, reply) => {
      if (path !== '/sync/push' || !reply.ok) return;
      const { batches } = syncPushSchema.parse(body);
      const { receipts } = syncPushReplySchema.parse(reply.body);
      batches.forEach(({ operations }, index) => {
        if (receipts[index]?.outcome === 'invalid') return;
        for (const { operationId, kind, entityId, entity } of operations) {
          if (seen.has(operationId)) continue;
          seen.add(operationId);
          arrivals += 1;
          const key = entityKey(kind, entityId);
          if (!entity) {
            if (!deleted.has(key)) deleted.set(key, arrivals);
            for (const entry of entries)
              if (entry.device === device && entry.key === key) entry.isDropped = true;
            continue;
          }
          if (entity.kind === 'event' && entity.value.linkedEventId) {
            parents.set(key, entityKey('event', entity.value.linkedEventId));
          }
          for (const entry of entries) {
            const isThis = entry.device === device && entry.key === key && entry.arrived === undefined;
            if (isThis && textOf(entity, entry.field) === entry.text) entry.arrived = arrivals;
          }
        }
      });
    };
  }

  return {
    add: (device: TestDevice, written: readonly Written[]): void => {
      entries.push(...written.map((entry) => ({ ...entry, device })));
    },

    /** A sign-out took with it what had not been sent, and the copies. */
    wiped: (device: TestDevice): void => {
      for (const entry of entries) if (entry.device === device) entry.isWiped = true;
    },

    /** What the users wrote and neither find again nor overwrote or deleted themselves. */
    async losses(live: ReadonlyMap<string, SyncEntity>): Promise<string[]> {
      const copies = new Map<TestDevice, Map<string, SyncEntity | undefined>>();
      for (const device of devices) {
        const { conflicts } = await device.repository.read();
        copies.set(device, new Map(conflicts.map(({ entityId, entity }) => [entityId, entity])));
      }
      const problem = (entry: Entry): string | undefined => {
        const { key, field, device, arrived } = entry;
        const others = entries.filter((other) => other.key === key && other.field === field);
        const own = others.filter((other) => other.device === device);
        if (entry.isWiped && arrived === undefined) return;
        const entity = live.get(key);
        if (entity) {
          const isOverwritten = own.some((other) => other.arrived && own.indexOf(other) > own.indexOf(entry));
          if (arrived === undefined) return isOverwritten ? undefined : 'never sent';
          const last = others.reduce((one, other) =>
            (other.arrived ?? 0) >= (one.arrived ?? 0) ? other : one,
          );
          return textOf(entity, field) === last.text
            ? undefined
            : `is ${textOf(entity, field)}, not ${last.text}`;
        }
        const copy = copies.get(device)?.get(key.slice(key.indexOf(':') + 1));
        const isKept = own.some((other) => textOf(copy, field) === other.text);
        if (isKept || entry.isDropped || entry.isWiped) return;
        const gone = deleted.get(key) ?? deleted.get(parents.get(key) ?? '');
        if (gone === undefined) return 'vanished';
        return arrived !== undefined && arrived < gone ? undefined : 'no copy';
      };
      return entries.flatMap((entry) => {
        const what = problem(entry);
        return what ? [`${entry.key} ${entry.field} ${entry.text}: ${what}`] : [];
      });
    },
  };
}
