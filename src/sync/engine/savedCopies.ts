import type { SavedCopy, SharedState } from '@/data';
import type { SyncBatch, SyncEntity } from '@/data/schemas';
import { t } from '@/i18n';
import type { RecoverableCopy } from './syncView';

const MOST_COPIES = 50;

/** A change that can't be applied any more, to be restored by the user. */
export const copyOf = (entity: SyncEntity, at: string): SavedCopy => {
  const { id: entityId } = entity.value;
  const name = entity.kind === 'category' ? entity.value.name : entity.value.title;
  const title = name || t('sync.saved.fallbackTitle');
  return { entityId, title, at, entity };
};

/** Copies of what some operations of a batch would have made. A deletion leaves nothing to restore. */
export const copiesOf = (
  { operations }: Pick<SyncBatch, 'operations'>,
  operationIds: readonly string[] | undefined,
  at: string,
): SavedCopy[] =>
  operations.flatMap(({ operationId, entity }) =>
    entity && (!operationIds || operationIds.includes(operationId)) ? [copyOf(entity, at)] : [],
  );

const eventIdOf = ({ entity }: Pick<SavedCopy, 'entity'>): string | undefined =>
  entity?.kind === 'event' ? entity.value.linkedEventId : undefined;

/** The copy that the user is shown for each copy: for a reminder that of its event, if there is one. */
function shownCopies(copies: readonly SavedCopy[]): Map<SavedCopy, SavedCopy> {
  const byId = new Map(copies.map((copy) => [copy.entityId, copy]));
  return new Map(copies.map((copy) => [copy, byId.get(eventIdOf(copy) ?? '') ?? copy]));
}

/** A copy with those that are restored together with it. */
export const copyFamily = (copies: readonly SavedCopy[], copy: SavedCopy): SavedCopy[] => {
  const shown = shownCopies(copies);
  return copies.filter((other) => shown.get(other) === copy);
};

/**
 * Adds new copies in the place of older ones of the same items. The oldest go when they become too many, but none that
 * was made since the run began.
 */
export function withSavedCopies(
  saved: readonly SavedCopy[],
  added: readonly SavedCopy[],
  runStart: string,
): SavedCopy[] {
  const newest = new Map([...saved, ...added].map((copy) => [copy.entityId, copy]));
  const copies = [...saved, ...added].filter((copy) => newest.get(copy.entityId) === copy);
  const excess = copies.length - MOST_COPIES;
  const dropped = new Set(copies.filter(({ at }, index) => index < excess && at < runStart));
  const shown = shownCopies(copies);
  return copies.filter((copy) => !dropped.has(shown.get(copy) ?? copy));
}

const noCopies: readonly RecoverableCopy[] = [];
const lists = new WeakMap<SharedState['conflicts'], readonly RecoverableCopy[]>();

/** The copies that a user can restore: the same list until it changes. */
export function recoverableCopies(state: SharedState, userId: string): readonly RecoverableCopy[] {
  if (state.sourceOwnerId !== userId || state.conflicts.length === 0) return noCopies;
  const known = lists.get(state.conflicts);
  if (known) return known;
  const shown = new Set(shownCopies(state.conflicts).values());
  const list = [...shown].flatMap(({ entityId, title, at, entity }) =>
    entity ? [{ entityId, title, at, entity }] : [],
  );
  lists.set(state.conflicts, list);
  return list;
}
