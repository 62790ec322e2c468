import { migrateSchedulePatterns, normalizeRepeat, type ScheduleItem, validateEvent } from '@/core';
import { copyJson } from '../json/copies';
import { isRecord, isText } from '../json/isRecord';
import { sameJson } from '../json/sameJson';
import { currentItem } from './olderItem';
import { isStoredItem } from './storedItem';

interface FinalForm {
  item: ScheduleItem;
  /** The form of the event that a linked reminder was read with: its own depends on it. */
  event?: FinalForm;
}

/**
 * The form in which each item was last found good. Lists are read several times for every edit, and all but a few
 * of their items are as they were.
 */
const finalForms = new Map<string, FinalForm>();
const FORMS_KEPT = 20_000;

const invalidSchedule = (): Error => new Error('Invalid saved schedule.');

const isFinal = (value: unknown): value is ScheduleItem =>
  isRecord(value) && isText(value.id) && sameJson(finalForms.get(value.id)?.item, value);

const storedItem = (value: unknown): ScheduleItem => {
  const item = currentItem(copyJson(value));
  if (!isStoredItem(item)) throw invalidSchedule();
  return item;
};

const withDefaults = (item: ScheduleItem): ScheduleItem => {
  const { emoji: _, ...current }: ScheduleItem & { emoji?: unknown } = item;
  const isEvent = item.itemType === 'event';
  return {
    ...current,
    colorId: isEvent ? (item.colorId ?? null) : null,
    reminders: isEvent ? item.reminders : [0],
    revision: item.revision ?? 0,
  };
};

const requireValid = (item: ScheduleItem): void => {
  const { exceptions, ...series } = item;
  const single: ScheduleItem = { ...series, repeat: { frequency: 'none' } };
  const patched = Object.values(exceptions ?? {}).flatMap(({ patch }) =>
    patch ? [{ ...single, ...patch }] : [],
  );
  if ([item, ...patched].some((candidate) => validateEvent(candidate) !== null)) throw invalidSchedule();
};

/** The event of a linked reminder; throws for a link that isn't one from a reminder to an event of the list. */
const linkedEvent = (
  item: ScheduleItem,
  items: ReadonlyMap<string, ScheduleItem>,
): ScheduleItem | undefined => {
  if (!item.linkedEventId) return undefined;
  const event = items.get(item.linkedEventId);
  if (item.itemType !== 'reminder' || event?.itemType !== 'event') throw invalidSchedule();
  return event;
};

const finished = (items: readonly ScheduleItem[]): ScheduleItem[] => {
  const current = items.map(withDefaults);
  current.forEach(requireValid);
  const zones = new Map(current.map(({ id, timeZone }) => [id, timeZone]));
  const normalized = current.map((item) => {
    const timeZone = (item.linkedEventId && zones.get(item.linkedEventId)) || item.timeZone;
    return {
      ...item,
      repeat: normalizeRepeat(item.repeat, item.date),
      ...(timeZone !== undefined && { timeZone }),
    };
  });
  // What conversion and links make of a rule may still hold what the next reading would drop or move.
  return migrateSchedulePatterns(normalized).map((item, index) =>
    item === normalized[index] ? item : { ...item, repeat: normalizeRepeat(item.repeat, item.date) },
  );
};

const remember = (
  items: readonly ScheduleItem[],
  own: (item: ScheduleItem) => ScheduleItem = copyJson,
): void => {
  if (finalForms.size > FORMS_KEPT) finalForms.clear();
  const keep = (item: ScheduleItem, event?: FinalForm): void => {
    const known = finalForms.get(item.id);
    // An event that is as it was must keep its form: its reminders are known by it.
    if (known?.event !== event || !sameJson(known?.item, item)) {
      finalForms.set(item.id, { item: own(item), event });
    }
  };
  for (const item of items) if (!item.linkedEventId) keep(item);
  for (const item of items) if (item.linkedEventId) keep(item, finalForms.get(item.linkedEventId));
};

/** Knows items that nobody can alter any more by themselves from now on, which spares comparing them. */
export const rememberShared = (items: readonly ScheduleItem[]): void => {
  for (const item of items) {
    const form = finalForms.get(item.id);
    if (form && form.item !== item && sameJson(form.item, item)) form.item = item;
  }
};

/** Takes items for good that were stored in their final form, and that nobody can alter. */
export const knowShared = (items: readonly ScheduleItem[]): void => remember(items, (item) => item);

/** Checks a list of items and brings it into its final form. Items that are in it already are returned themselves. */
export const savedSchedule = (list: unknown): ScheduleItem[] => {
  if (!Array.isArray(list)) throw invalidSchedule();
  const unfinished = new Set<ScheduleItem>();
  const items = list.map((value: unknown) => {
    if (isFinal(value)) return value;
    const item = storedItem(value);
    unfinished.add(item);
    return item;
  });
  const byId = new Map(items.map((item) => [item.id, item]));
  if (byId.size < items.length) throw invalidSchedule();

  for (const item of items) {
    const event = linkedEvent(item, byId);
    if (!event) continue;
    const readWith = finalForms.get(item.id)?.event;
    if (unfinished.has(event) || readWith !== finalForms.get(event.id)) unfinished.add(item);
    if (unfinished.has(item)) unfinished.add(event);
  }
  if (unfinished.size === 0) return items;

  const final = finished([...unfinished]);
  remember(final);
  const finalById = new Map(final.map((item) => [item.id, item]));
  return items.map((item) => finalById.get(item.id) ?? item);
};

/** Reads a list of items from its JSON text; throws when any of them is invalid. */
export const readSavedSchedule = (text: string): ScheduleItem[] => savedSchedule(JSON.parse(text));
