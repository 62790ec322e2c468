import { type EntityKey, entityKey, heldBatches, repairEntity, type SharedState } from '@/data';
import { type SyncEntity, syncEntitySchema } from '@/data/schemas';

/** What is known of the unsent changes of one item. */
export interface UnsentChange {
  kind: SyncEntity['kind'];
  entityId: string;
  /** The cloud revision that the first of them was made on; unknown for some that can't be read. */
  baseRevision?: number;
  /** Whether the last of them deleted the item. */
  isDeletion: boolean;
  /** What the last of them made of it. */
  entity: SyncEntity | null;
  clientModifiedAt?: string;
}

const kinds: readonly string[] = ['event', 'category', 'day'] satisfies SyncEntity['kind'][];

const isKind = (kind: string): kind is SyncEntity['kind'] => kinds.includes(kind);

const field = (value: unknown, name: string): unknown => Reflect.get(Object(value), name);

const operationsOf = (batch: unknown): unknown[] => {
  const operations = field(batch, 'operations');
  return Array.isArray(operations) ? operations : [];
};

/** What the unreadable batches of a user still tell of the items that they changed. */
export function heldChanges(
  unreadable: SharedState['unreadable'],
  userId: string,
): Map<EntityKey, UnsentChange> {
  const changes = new Map<EntityKey, UnsentChange>();
  const held = heldBatches(unreadable, userId);
  for (const key of held.flatMap(({ keys }) => keys ?? [])) {
    const kind = key.slice(0, key.indexOf(':'));
    const entityId = key.slice(kind.length + 1);
    if (isKind(kind)) changes.set(key, { kind, entityId, isDeletion: false, entity: null });
  }
  for (const operation of held.flatMap(({ value }) => operationsOf(value))) {
    const key = entityKey(String(field(operation, 'kind')), String(field(operation, 'entityId')));
    const change = changes.get(key);
    if (!change) continue;
    const { data } = syncEntitySchema.safeParse(repairEntity(field(operation, 'entity')));
    const base = field(operation, 'baseRevision');
    changes.set(key, {
      ...change,
      baseRevision: change.baseRevision ?? (typeof base === 'number' ? base : undefined),
      isDeletion: field(operation, 'action') === 'delete',
      entity: data && entityKey(data.kind, data.value.id) === key ? data : null,
    });
  }
  return changes;
}
