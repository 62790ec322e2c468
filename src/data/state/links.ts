import { linkableIds, type MatterDay, type ScheduleItem } from '@/core';
import type { LocalState, SharedState } from './localState';

const EVENT_KEY = 'event:';

/** The events that are stored, even if only as a set-aside record. */
const presentEvents = ({ events, unreadable }: Pick<SharedState, 'events' | 'unreadable'>): Set<string> =>
  new Set([
    ...events.flatMap(({ id, itemType }) => (itemType === 'event' ? [id] : [])),
    ...unreadable.flatMap(({ area, id }) => (area === 'event' && id !== null ? [id] : [])),
  ]);

/**
 * The events that a day may link to: the present ones with the series that they are parts of, and those that the cloud
 * holds in a newer form.
 */
export const linkableEvents = (
  state: Pick<SharedState, 'events' | 'unreadable' | 'heldCloud'>,
  present: ReadonlySet<string> = presentEvents(state),
): ReadonlySet<string> => {
  const held = Object.keys(state.heldCloud).filter((key) => key.startsWith(EVENT_KEY));
  return new Set([
    ...present,
    ...linkableIds(state.events),
    ...held.map((key) => key.slice(EVENT_KEY.length)),
  ]);
};

const isDangling = (eventId: string | null | undefined, events: ReadonlySet<string>): boolean =>
  !!eventId && !events.has(eventId);

/** Removes the reminders of events that are gone, and the links of days to them. */
export const reconcileLinks = (state: LocalState): void => {
  const present = presentEvents(state);
  const linkable = linkableEvents(state, present);
  const isOrphan = ({ linkedEventId }: ScheduleItem): boolean => isDangling(linkedEventId, present);
  const hasLostEvent = ({ linkedEventId }: MatterDay): boolean => isDangling(linkedEventId, linkable);
  // A list in which nothing is to be mended stays the same object, and so needs no new reading.
  if (state.events.some(isOrphan)) state.events = state.events.filter((item) => !isOrphan(item));
  if (state.days.some(hasLostEvent)) {
    state.days = state.days.map((day) =>
      hasLostEvent(day) ? { ...day, linkedEventId: null, revision: day.revision + 1 } : day,
    );
  }
};
