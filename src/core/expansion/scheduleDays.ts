import type { Occurrence, ScheduleItem } from '../types';
import { DayBook } from './dayBook';
import { ItemDays } from './itemDays';
import { ownOccurrences } from './itemOccurrences';
import { reminderOccurrences } from './linkedReminders';
import type { ItemOccurrences } from './placements';
import { viewerDays } from './viewerClock';

type Schedule = readonly ScheduleItem[];

/** Whose clock tells on which day an occurrence stands: that of the item's own zone or the viewer's. */
export type Clock = 'own' | 'viewer';

/** A schedule as one zone sees it. */
interface ZoneView {
  occurrences: Map<string, ItemOccurrences>;
  books: Partial<Record<Clock, DayBook>>;
}

const MOST_ZONES = 4;

/** More changes than this at once make it another schedule. */
const MOST_CHANGES = 100;

const nobody: ReadonlySet<string> = new Set();

const daysOn = (
  clock: Clock,
  zone: string | undefined,
  occurrences: ReadonlyMap<string, ItemOccurrences>,
): Map<string, ItemDays> => {
  const days = new Map<string, ItemDays>();
  for (const [id, item] of occurrences) {
    const ownZone = item.zone;
    const isElsewhere = clock === 'viewer' && zone && ownZone && ownZone !== zone;
    days.set(id, isElsewhere ? viewerDays(zone, ownZone, item) : new ItemDays(item));
  }
  return days;
};

/**
 * The days of a schedule. They follow it from list to list, so that after a change only the changed items,
 * and the reminders linked to them, are expanded anew.
 */
export class ScheduleDays {
  private readonly events = new Map<string, ScheduleItem>();
  private readonly views = new Map<string | undefined, ZoneView>();

  constructor(private items: Schedule) {
    this.learnEvents(items);
  }

  /** What a day shows. The answer is shared by all who ask and must not be altered. */
  on(day: number, clock: Clock, zone: string | undefined): readonly Occurrence[] {
    const { occurrences, books } = this.view(zone);
    let book = books[clock];
    if (!book) {
      book = new DayBook();
      book.replace(nobody, daysOn(clock, zone, occurrences));
      books[clock] = book;
    }
    return book.on(day);
  }

  /** The event that a linked reminder follows. */
  eventOf({ itemType, linkedEventId }: ScheduleItem): ScheduleItem | undefined {
    return itemType === 'reminder' && linkedEventId ? this.events.get(linkedEventId) : undefined;
  }

  /** The occurrences of every item, by its id. */
  occurrences(zone: string | undefined): ReadonlyMap<string, ItemOccurrences> {
    return this.view(zone).occurrences;
  }

  /**
   * Takes over the changes that lead to a list; false when it has too little in common with the one before.
   */
  follow(items: Schedule): boolean {
    if (items === this.items) return true;
    const gone = new Set(this.items);
    const added: ScheduleItem[] = [];
    for (const item of items) {
      if (!gone.delete(item)) added.push(item);
      if (added.length > MOST_CHANGES) return false;
    }
    if (gone.size > MOST_CHANGES) return false;
    this.items = items;

    const ids = new Set([...gone, ...added].map(({ id }) => id));
    for (const id of ids) this.events.delete(id);
    this.learnEvents(added);
    const changed = items.filter(
      ({ id, linkedEventId }) => ids.has(id) || (linkedEventId !== undefined && ids.has(linkedEventId)),
    );
    for (const { id } of changed) ids.add(id);

    try {
      for (const [zone, { occurrences, books }] of this.views) {
        for (const id of ids) occurrences.delete(id);
        const successors = this.expand(changed, zone, occurrences);
        books.own?.replace(ids, daysOn('own', zone, successors));
        books.viewer?.replace(ids, daysOn('viewer', zone, successors));
      }
    } catch (error) {
      // An item that can't be expanded must not leave the views half changed.
      this.views.clear();
      throw error;
    }
    return true;
  }

  private learnEvents(items: Schedule): void {
    for (const item of items) if (item.itemType === 'event') this.events.set(item.id, item);
  }

  private view(zone: string | undefined): ZoneView {
    let view = this.views.get(zone);
    if (!view) {
      view = { occurrences: new Map(), books: {} };
      this.expand(this.items, zone, view.occurrences);
      if (this.views.size >= MOST_ZONES) this.views.clear();
      this.views.set(zone, view);
    }
    return view;
  }

  /** Adds the items' occurrences to those known, events before the reminders that need them. */
  private expand(
    items: Schedule,
    zone: string | undefined,
    known: Map<string, ItemOccurrences>,
  ): ReadonlyMap<string, ItemOccurrences> {
    const added = new Map<string, ItemOccurrences>();
    const add = (id: string, occurrences: ItemOccurrences): void => {
      known.set(id, occurrences);
      added.set(id, occurrences);
    };
    for (const item of items) if (!this.eventOf(item)) add(item.id, ownOccurrences(item, zone));
    for (const item of items) {
      const event = this.eventOf(item);
      const starts = event && known.get(event.id);
      if (starts) add(item.id, reminderOccurrences(item, event, zone, starts));
    }
    return added;
  }
}

const byList = new WeakMap<Schedule, ScheduleDays>();

/** Shorter lists are made for one question; answering it takes less than comparing them. */
const SHORTEST_SCHEDULE = 50;

/**
 * The schedules asked about last, of which a changed list is the continuation: the whole one and parts of it.
 */
const MOST_RECENT = 3;
let recent: ScheduleDays[] = [];

/**
 * The days of a schedule. Neither the list nor its items may be altered afterwards: a change makes new ones.
 */
export function scheduleDays(items: Schedule): ScheduleDays {
  const known = byList.get(items);
  if (known?.follow(items)) return known;
  let days: ScheduleDays;
  if (items.length < SHORTEST_SCHEDULE) {
    days = new ScheduleDays(items);
  } else {
    days = recent.find((other) => other.follow(items)) ?? new ScheduleDays(items);
    recent = [days, ...recent.filter((other) => other !== days)].slice(0, MOST_RECENT);
  }
  byList.set(items, days);
  return days;
}
