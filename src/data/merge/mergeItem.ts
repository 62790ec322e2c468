import {
  addDays,
  dayDifference,
  instantReminderTiming,
  linkedReminderRepeat,
  type RepeatRule,
  type ScheduleItem,
} from '@/core';
import { isSame, isUntouched, merged, mergeFields, type Versions } from './mergeFields';

/** The versions of a linked reminder's event, and what becomes of it. */
export interface EventVersions extends Versions<ScheduleItem> {
  merged: ScheduleItem;
}

const isOneOff = ({ repeat }: ScheduleItem): boolean => repeat.frequency === 'none';

/** When an item comes. A series needs all of it from one hand: one person's day is none of the other's rule. */
const placeOf = ({ date, startMinute, duration, allDay, timeZone, repeat }: ScheduleItem) => {
  const { until: _until, count: _count, windowEnd: _end, ...rule } = repeat;
  return { date, startMinute, duration, allDay, timeZone, rule };
};

const endOf = ({ repeat: { until, count } }: ScheduleItem) => ({ until, count });

const windowEndOf = ({ repeat: { windowEnd } }: ScheduleItem) => ({ windowEnd });

function seriesPlace(versions: Versions<ScheduleItem>): Partial<ScheduleItem> {
  const { rule, ...place } = merged(versions, placeOf);
  if (rule.frequency === 'none') return { ...place, repeat: rule };
  // What did not repeat had no end that could stay.
  const replacesOneOff = isOneOff(versions.cloud) && !isUntouched(versions, placeOf);
  const ends = replacesOneOff
    ? { ...endOf(versions.sent), ...windowEndOf(versions.sent) }
    : { ...merged(versions, endOf), ...merged(versions, windowEndOf) };
  return { ...place, repeat: { ...rule, ...ends } };
}

/** Whether two versions of an event leave its reminders where they are. */
export const isSamePlace = (event: ScheduleItem, other: ScheduleItem): boolean =>
  isSame([placeOf(event), endOf(event)], [placeOf(other), endOf(other)]);

/** A linked reminder beside another version of its event: as long before it, or at its own time on a day as far away. */
export function besideEvent(
  reminder: ScheduleItem,
  event: ScheduleItem,
  next: ScheduleItem,
): Pick<ScheduleItem, 'date' | 'startMinute' | 'timeZone' | 'repeat'> {
  const { date, startMinute, timeZone, repeat, reminderOffsetMinutes: offset } = reminder;
  if (isSamePlace(event, next)) return { date, startMinute, timeZone, repeat };
  const place =
    offset === undefined
      ? { date: addDays(date, dayDifference(event.date, next.date)), startMinute }
      : instantReminderTiming(
          next.date,
          next.startMinute,
          offset,
          next.timeZone,
          next.repeat.dstPolicy?.ambiguous,
        );
  return {
    date: place.date,
    startMinute: place.startMinute,
    timeZone: next.timeZone,
    repeat: linkedReminderRepeat(repeat, next.repeat),
  };
}

interface LinkedVersion {
  reminder: ScheduleItem;
  event: ScheduleItem;
}

const distanceOf = ({ reminder, event }: LinkedVersion) => {
  const { reminderOffsetMinutes: offset, date, startMinute } = reminder;
  return offset === undefined ? { days: dayDifference(event.date, date), startMinute } : { offset };
};

function linkedPlace(versions: Versions<ScheduleItem>, event: EventVersions): Partial<ScheduleItem> {
  const linked: Versions<LinkedVersion> = {
    start: { reminder: versions.start, event: event.start },
    sent: { reminder: versions.sent, event: event.sent },
    cloud: { reminder: versions.cloud, event: event.cloud },
  };
  const kept = isUntouched(linked, distanceOf) ? linked.cloud : linked.sent;
  const place = besideEvent(kept.reminder, kept.event, event.merged);
  const windowStart = merged(versions, ({ repeat }) => repeat.windowStart);
  const windowEnd = merged(versions, ({ repeat }) => repeat.windowEnd);
  const window: RepeatRule = { ...place.repeat, windowStart, windowEnd };
  return {
    ...place,
    reminderOffsetMinutes: kept.reminder.reminderOffsetMinutes,
    repeat: linkedReminderRepeat(window, place.repeat),
  };
}

/** The fields of an item with the changes of two devices; a linked reminder needs the versions of its event. */
export function mergedItemFields(
  versions: Versions<ScheduleItem>,
  event: EventVersions | undefined,
): Record<string, unknown> {
  const { start, sent, cloud } = versions;
  const fields = mergeFields({ ...start }, { ...sent }, { ...cloud });
  if (event) return { ...fields, ...linkedPlace(versions, event) };
  return [start, sent, cloud].every(isOneOff) ? fields : { ...fields, ...seriesPlace(versions) };
}
