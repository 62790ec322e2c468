import { type EntityKey, entityKey, type SharedState } from './localState';

/** The entities of which the cloud holds a version that this device can't take in. */
export const newerCloudKeys = (state: Pick<SharedState, 'heldCloud' | 'baseline'>): Set<EntityKey> => {
  const keys = new Set(Object.keys(state.heldCloud ?? {}));
  if (keys.size === 0) return keys;
  const waiting = Object.entries(state.baseline).flatMap(([key, { entity }]) => {
    const eventId = entity?.kind === 'event' ? entity.value.linkedEventId : undefined;
    return eventId && keys.has(entityKey('event', eventId)) ? [key] : [];
  });
  return new Set([...keys, ...waiting]);
};
