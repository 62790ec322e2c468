/** A calendar day as "YYYY-MM-DD", from 0100-01-01 to 9999-12-31; compares and sorts as plain text. */
export type DateKey = string;

/** 0 = Sunday … 6 = Saturday. */
export type Weekday = number;

export type WeekStart = 0 | 1;
export type ClockFormat = '24h' | '12h';

/** Which instant of a local hour that a clock change repeats is meant. */
export type AmbiguousChoice = 'earlier' | 'later';

/**
 * Names one occurrence of a series: its rule date, or "patternId/slotId/date" for rules with patterns.
 * The date is always the last ten characters.
 */
export type OccurrenceKey = string;

export type RepeatFrequency = 'none' | 'daily' | 'weekly' | 'monthly' | 'yearly';

export type MonthlyOn =
  { kind: 'dates'; dates: number[] } | { kind: 'weekday'; ordinal: 1 | 2 | 3 | 4 | -1; weekday: Weekday };

export interface WeekdayTime {
  weekday: Weekday;
  startMinute: number;
  duration: number;
}

/** One end of the window that a split leaves to a series: on its date only the listed keys belong to it. */
export interface RepeatBoundary {
  date: DateKey;
  keys: OccurrenceKey[];
}

export interface DstPolicy {
  missing: 'skip';
  ambiguous: AmbiguousChoice;
}

/** A start and a length; `TimeSlot`s, items and weekday times all have them. */
export interface Timing {
  startMinute: number;
  duration: number;
}

export interface TimeSlot extends Timing {
  id: string;
}

/** The days of one pattern: a simple rule without ending, window or times. */
export interface Recurrence {
  frequency: RepeatFrequency;
  interval?: number;
  weekdays?: Weekday[];
  on?: MonthlyOn;
}

export interface SchedulePattern {
  id: string;
  recurrence: Recurrence;
  times: TimeSlot[];
}

/** When an item repeats: a simple rule, or several patterns with several times of day each. */
export interface RepeatRule extends Recurrence {
  weekdayTimes?: WeekdayTime[];
  patterns?: SchedulePattern[];
  windowStart?: RepeatBoundary;
  windowEnd?: RepeatBoundary;
  until?: DateKey;
  count?: number;
  allowOverlaps?: boolean;
  dstPolicy?: DstPolicy;
}

export type ItemType = 'event' | 'reminder';

/** What an item has for all its occurrences. */
type SeriesField =
  | 'id'
  | 'repeat'
  | 'exceptions'
  | 'revision'
  | 'timeZone'
  | 'titleFromEvent'
  | 'linkedEventId'
  | 'reminderOffsetMinutes'
  | 'seriesRootId'
  | 'durationSource'
  | 'timeSource'
  | 'customerId'
  | 'provenance';

/** The fields that a change of one occurrence may replace: all others. */
export type OccurrencePatch = Partial<Omit<ScheduleItem, SeriesField>>;

export interface OccurrenceException {
  cancelled?: boolean;
  /** When the occurrence was marked done, as an ISO text in UTC. */
  done?: string;
  patch?: OccurrencePatch;
}

export type OccurrenceExceptions = Record<OccurrenceKey, OccurrenceException>;

export interface Provenance {
  batchId: string;
  source: 'ai' | 'manual';
  createdAt: string;
}

/** One event or reminder, one-off or repeating. Optional fields are left out rather than stored empty. */
export interface ScheduleItem {
  id: string;
  title: string;
  location: string;
  date: DateKey;
  startMinute: number;
  duration: number;
  itemType: ItemType;
  categoryId: string | null;
  allDay: boolean;
  repeat: RepeatRule;
  reminders: number[];
  colorId?: string | null;
  revision?: number;
  note?: string;
  timeZone?: string;
  alarm?: boolean;
  titleFromEvent?: boolean;
  linkedEventId?: string;
  reminderOffsetMinutes?: number;
  seriesRootId?: string;
  durationSource?: 'explicit' | 'estimated';
  timeSource?: 'explicit' | 'estimated' | 'derived';
  customerId?: string;
  provenance?: Provenance;
  exceptions?: OccurrenceExceptions;
}

/** One instance of a rule on a date. */
export interface RepeatInstance extends Timing {
  date: DateKey;
  key: OccurrenceKey;
  patternId?: string;
  slotId?: string;
}

export interface ScheduleConflict {
  kind: 'duplicate' | 'overlap' | 'complex';
  date?: DateKey;
  first: string;
  second: string;
}

/** The wall clock of an instant in a zone. */
export interface ClockReading {
  date: DateKey;
  minute: number;
}

/** One item expanded on one display date; holds all fields of the item with the occurrence's own values. */
export interface Occurrence extends ScheduleItem {
  actualDate: DateKey;
  occurrenceDate: DateKey;
  occurrenceKey: OccurrenceKey;
  occurrenceId: string;
  patternId?: string;
  slotId?: string;
  startInstant?: number;
  doneAt?: string;
  displayDate: DateKey;
  displayContinued: boolean;
  displayStartMinute: number;
  displayDuration: number;
  parentOccurrenceDate?: DateKey;
  parentOccurrenceKey?: OccurrenceKey;
}

/** An occurrence placed side by side with those it meets. */
export interface LaidOutOccurrence extends Occurrence {
  column: number;
  columns: number;
}

export interface LinkedEventStart {
  date: DateKey;
  startMinute: number;
  allDay: boolean;
  location: string;
  sameDay: boolean;
}

export interface NotificationEntry {
  id: string;
  title: string;
  body: string;
  fireAt: number;
  eventId: string;
  itemType: ItemType;
  occurrenceDate: DateKey;
  occurrenceKey: OccurrenceKey;
  alarm?: true;
  completable?: true;
  customerId?: string;
  linkedEvent?: LinkedEventStart;
}

export interface NotificationPlan {
  entries: NotificationEntry[];
  total: number;
  omitted: number;
  skipped: number;
  coverageUntil: number;
}

export type NotificationFilter = 'all' | 'alarm' | 'notification';

export interface OverdueOccurrence {
  occurrence: Occurrence;
  daysLate: number;
}

/** How much of a repeating item a change means. */
export type EditScope = 'occurrence' | 'following' | 'slot' | 'series';

export interface OperationTarget {
  itemId: string;
  scope: EditScope;
  occurrenceKey: OccurrenceKey;
}

export type PlanOperation =
  | { id: string; action: 'create'; after: ScheduleItem }
  | { id: string; action: 'update'; target: OperationTarget; after: ScheduleItem }
  | { id: string; action: 'delete'; target: OperationTarget };

/** A reviewed set of changes with the state it was reviewed against; applied whole or not at all. */
export interface OperationPlan {
  executionId: string;
  planId: string;
  version: number;
  operations: PlanOperation[];
  expected: ScheduleItem[];
}

export interface DayPhotoFrame {
  width: number;
  height: number;
  scale: number;
  x: number;
  y: number;
}

export type DayUnit = 'days' | 'weeks' | 'months' | 'ymd';

/** One date that the user counts down to ("to") or up from ("since"). */
export interface MatterDay {
  id: string;
  title: string;
  targetDate: DateKey;
  count: 'to' | 'since';
  repeat?: 'none' | 'yearly' | 'monthly';
  icon?: string | null;
  archived?: boolean;
  unit?: DayUnit;
  decoration?: string;
  note: string;
  pinned: boolean;
  linkedEventId: string | null;
  background: string;
  appearance?: 'light' | 'dark';
  photoUri: string | null;
  blur: number;
  overlay: number;
  photoFrame?: DayPhotoFrame;
  createdAt: string;
  revision: number;
}

/** The only way a day is written: the stored day before, and the day after or null to delete it. */
export interface DayChange {
  before: MatterDay | null;
  after: MatterDay | null;
}
