/*
 * Decides whether a stored value has the structure of a schedule item before other code relies on
 * its type. Small checks are combined into tables of fields, and nested values such as rules,
 * exceptions and patches have tables of their own. The item's table ties them together, and one
 * failed check anywhere refuses the whole item. Older items must be converted first, since a patch
 * that still names `kind` is refused.
 */
import {
  type OccurrenceException,
  type OccurrencePatch,
  occurrenceKeyDate,
  type Provenance,
  parseDateKey,
  type RepeatRule,
  type ScheduleItem,
} from '@/core';
import { isFilledText, isNullableText, isRecord, isText } from '../json/isRecord';

type Check = (value: unknown) => boolean;
type Fields = [name: string, check: Check][];
/** A field that is added to the record and forgotten in its checks does not compile. */
type Checks<T> = Record<keyof T, Check>;

const isNumber: Check = (value) => typeof value === 'number';
const isBoolean: Check = (value) => typeof value === 'boolean';
const isNumberList: Check = (value) => Array.isArray(value) && value.every(isNumber);
const oneOf =
  (...values: string[]): Check =>
  (value) =>
    isText(value) && values.includes(value);
/**
 * Lets a field be absent, but not null: a field that may be both wraps isNullableText, as
 * `colorId` does.
 */
const optional =
  (check: Check): Check =>
  (value) =>
    value === undefined || check(value);

/**
 * Looks only at the fields in the table. A missing one is checked as undefined and fails unless
 * optional; one that the table doesn't name goes unnoticed.
 */
const hasFields = (record: Record<string, unknown>, fields: Fields): boolean =>
  fields.every(([name, check]) => check(record[name]));

const provenanceFields: Fields = Object.entries({
  batchId: isText,
  source: oneOf('ai', 'manual'),
  createdAt: isText,
} satisfies Checks<Provenance>);

/**
 * Partial, because only these two are checked here; other parts of a rule pass this point
 * unexamined.
 */
const repeatFields: Fields = Object.entries({
  frequency: oneOf('none', 'daily', 'weekly', 'monthly', 'yearly'),
  until: optional(isText),
} satisfies Partial<Checks<RepeatRule>>);

/** The schedule core checks the other values, on the item with the patch laid over it. */
const isAnything: Check = () => true;

/**
 * A Map finds only the names put into it, whereas a plain object would also answer to inherited
 * ones such as 'constructor'.
 */
const patchFields = new Map<string, Check>(
  Object.entries({
    title: isAnything,
    location: isAnything,
    startMinute: isAnything,
    duration: isAnything,
    itemType: isAnything,
    categoryId: isAnything,
    allDay: isAnything,
    reminders: isAnything,
    note: isAnything,
    date: isAnything,
    colorId: optional(isNullableText),
    alarm: isAnything,
  } satisfies Checks<OccurrencePatch>),
);

/**
 * A name without an entry yields undefined, which counts as a failure. Unlike other records, a
 * patch may therefore hold no unknown fields: one with `repeat` is refused.
 */
const isPatch: Check = (value) =>
  isRecord(value) && Object.entries(value).every(([name, field]) => patchFields.get(name)?.(field));

const exceptionFields: Fields = Object.entries({
  cancelled: optional(isBoolean),
  done: optional(isText),
  patch: optional(isPatch),
} satisfies Checks<OccurrenceException>);

/**
 * Two parts of 1 to 80 characters and a date, as in 'p0/t0/2026-01-12'. The date's digits are only
 * counted here.
 */
const slotKey = /^[\w-]{1,80}\/[\w-]{1,80}\/\d{4}-\d{2}-\d{2}$/;

/**
 * A key without a slash, such as '2026-01-05', skips the pattern and is judged by its date alone.
 */
const isOccurrenceKey = (key: string): boolean => {
  if (key.includes('/') && !slotKey.test(key)) return false;
  try {
    parseDateKey(occurrenceKeyDate(key));
    return true;
  } catch {
    return false; // the parser throws for a date that is none
  }
};

const isExceptionMap: Check = (value) =>
  isRecord(value) &&
  Object.entries(value).every(
    ([key, exception]) =>
      isOccurrenceKey(key) && isRecord(exception) && hasFields(exception, exceptionFields),
  );

/**
 * Fields such as `colorId` and `revision` are optional because older items lack them;
 * savedSchedule fills them in after this check.
 */
const itemFields: Fields = Object.entries({
  id: isFilledText,
  title: isText,
  location: isText,
  date: isText,
  startMinute: isNumber,
  duration: isNumber,
  allDay: isBoolean,
  itemType: oneOf('event', 'reminder'),
  categoryId: isNullableText,
  repeat: (value) => isRecord(value) && hasFields(value, repeatFields),
  reminders: isNumberList,
  provenance: optional((value) => isRecord(value) && hasFields(value, provenanceFields)),
  timeZone: optional(isText),
  alarm: optional(isBoolean),
  titleFromEvent: optional(isBoolean),
  seriesRootId: optional(isText),
  durationSource: optional(oneOf('explicit', 'estimated')),
  timeSource: optional(oneOf('explicit', 'estimated', 'derived')),
  colorId: optional(isNullableText),
  note: optional(isText),
  revision: optional((value) => Number.isInteger(value) && Number(value) >= 0),
  linkedEventId: optional(isText),
  customerId: optional(isFilledText),
  reminderOffsetMinutes: optional(isNumber),
  exceptions: optional(isExceptionMap),
} satisfies Checks<ScheduleItem>);

/** Whether a stored value has the fields of an item in their types. Their ranges are the schedule core's concern. */
export const isStoredItem = (value: unknown): value is ScheduleItem =>
  isRecord(value) && hasFields(value, itemFields);
