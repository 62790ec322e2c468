import type { ScheduleItem } from '@/core';
import { copyJson } from '../json/copies';
import type { SyncBatch, SyncEntity, SyncOperation } from '../schemas';
import { mergeEntity } from './mergeEntity';
import { isSame } from './mergeFields';
import { besideEvent, type EventVersions } from './mergeItem';

type Operations = SyncBatch['operations'];

/** What the merge needs to know of the cloud. */
export interface KnownVersions {
  /** What the cloud holds; null when it was deleted. */
  newest(kind: SyncEntity['kind'], entityId: string): SyncEntity | null | undefined;
  /** What a change was made on, as far as that is known. */
  startOf(operation: SyncOperation): SyncEntity | null;
  /** What it was when it was made. */
  first?(kind: SyncEntity['kind'], entityId: string): SyncEntity | null;
}

type MaybeEntity = SyncEntity | null | undefined;

export const itemOf = (entity: MaybeEntity): ScheduleItem | undefined =>
  entity?.kind === 'event' ? entity.value : undefined;

export const eventOf = (entity: MaybeEntity): ScheduleItem | undefined => {
  const item = itemOf(entity);
  return item?.itemType === 'event' ? item : undefined;
};

/** How much of an item's id begins the ids of the branches that are cut from it. */
const ID_LENGTH = 100;

/** An item with its place beside another version of its event. */
export function movedWithEvent(entity: SyncEntity, event: ScheduleItem, next: ScheduleItem): SyncEntity {
  const item = itemOf(entity);
  const moved = item && { ...item, ...besideEvent(item, event, next) };
  return moved && !isSame(moved, item) ? { kind: 'event', value: copyJson(moved) } : entity;
}

/** Finds the series that a branch was cut from, which comes with it. */
export function openSources(operations: Operations): (branch: SyncOperation) => SyncOperation | undefined {
  const byIdStart = new Map(
    operations.map((operation) => [operation.entityId.slice(0, ID_LENGTH), operation]),
  );
  return ({ entityId }) => {
    let end = entityId.lastIndexOf('~');
    while (end > 0) {
      const source = byIdStart.get(entityId.slice(0, end));
      if (source) return source;
      end = entityId.lastIndexOf('~', end - 1);
    }
    return undefined;
  };
}

/**
 * Gives what the cloud is to hold after each upsert of a batch. What they were made on is read now: the batch itself
 * shortens the series of its branches and moves the events of its reminders.
 */
export function openBatchMerge(operations: Operations, { newest, startOf, first }: KnownVersions) {
  const byId = new Map(operations.map((operation) => [operation.entityId, operation]));
  const sourceOf = openSources(operations);

  /** Two devices that cut a series at the same occurrence make the same branch, each out of the series. */
  const branchStart = (operation: SyncOperation): SyncEntity | null => {
    const sent = itemOf(operation.entity);
    const source = sent && sourceOf(operation);
    const series = source && itemOf(startOf(source));
    if (!series) return null;
    const { id, seriesRootId, linkedEventId } = sent;
    const repeat = { ...series.repeat, windowStart: sent.repeat.windowStart };
    return { kind: 'event', value: { ...series, id, seriesRootId, linkedEventId, repeat } };
  };

  const eventVersions = (id: string, reminder: SyncOperation): EventVersions | undefined => {
    const change = byId.get(id);
    const own = eventOf(change?.entity) && change;
    // A reminder that is made alone was made beside the event as it is.
    if (!own && !newest('event', reminder.entityId)) return undefined;
    const cloud = newest('event', id);
    const start = own
      ? (startOf(own) ?? branchStart(own))
      : (startOf({ ...reminder, entityId: id }) ?? cloud);
    const sent = own?.entity ?? start;
    const merged = own?.entity && cloud && start ? mergeEntity({ start, sent: own.entity, cloud }) : sent;
    const versions = {
      start: eventOf(start ?? sent),
      sent: eventOf(sent),
      cloud: eventOf(cloud ?? sent),
      merged: eventOf(own ? merged : cloud),
    };
    return isComplete(versions) ? versions : undefined;
  };

  const starts = new Map(operations.map((operation) => [operation, branchStart(operation)]));
  const events = new Map(
    operations.map((operation) => {
      const eventId = itemOf(operation.entity)?.linkedEventId;
      return [operation, eventId ? eventVersions(eventId, operation) : undefined];
    }),
  );

  return (operation: SyncOperation, sent: SyncEntity): SyncEntity => {
    const event = events.get(operation);
    const { kind, entityId } = operation;
    const cloud = newest(kind, entityId);
    // Who knows no version of the cloud's has made the item, or the same one as another device.
    const start = cloud && (startOf(operation) ?? starts.get(operation) ?? first?.(kind, entityId));
    if (start) return mergeEntity({ start, sent, cloud }, event);
    return event && !cloud ? movedWithEvent(sent, event.sent, event.merged) : sent;
  };
}

const isComplete = (versions: { [Name in keyof EventVersions]?: ScheduleItem }): versions is EventVersions =>
  Object.values(versions).every((version) => version !== undefined);
