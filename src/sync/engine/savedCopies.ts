import type { SavedCopy, SharedState } from '@/data';
import type { SyncBatch, SyncEntity } from '@/data/schemas';
import { t } from '@/i18n';
import type { RecoverableCopy } from './syncView';

const MOST_COPIES = 50;

/** A change that can't be applied any more, to be restored by the user. */
export const copyOf = (entity: SyncEntity, at: string): SavedCopy => {
  const { id: entityId } = entity.value;
  const title = ('title' in entity.value && entity.value.title) || t('sync.saved.fallbackTitle');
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
  return copies.filter(({ at }, index) => index >= excess || at >= runStart);
}

const noCopies: readonly RecoverableCopy[] = [];
const lists = new WeakMap<SharedState['conflicts'], readonly RecoverableCopy[]>();

/** The copies that a user can restore: the same list until it changes. */
export function recoverableCopies(state: SharedState, userId: string): readonly RecoverableCopy[] {
  if (state.sourceOwnerId !== userId || state.conflicts.length === 0) return noCopies;
  const known = lists.get(state.conflicts);
  if (known) return known;
  const list = state.conflicts.flatMap(({ entityId, title, at, entity }) =>
    entity ? [{ entityId, title, at }] : [],
  );
  lists.set(state.conflicts, list);
  return list;
}
