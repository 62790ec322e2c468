import { randomUUID } from 'node:crypto';
import {
  addDays,
  dayDifference,
  type Occurrence,
  type OperationTarget,
  type ScheduleItem,
  wallTimeToInstant,
  zonedClock,
} from '@/core';
import type { B2Change, CandidateOperation } from '@/data/schemas';
import { skippedTime } from '@/editor/repeat/skippedTime';
import { t } from '@/i18n';
import { editItem } from '../proposal/editItem';
import { linkedTo } from '../proposal/linkedReminders';
import { targetedChange } from '../proposal/targetedChange';
import type { TargetDraft, TaskOf } from '../tasks';
import { emptyEvent, field } from './candidateFields';
import { dayName, itemBlocks } from './itemBlocks';
import type { ReplyPart, Situation } from './situation';
import { findProposed, findTargets, noMatchText } from './targets';

const DAY = 1440;
const HOUR = 60;
const MOST_OPTIONS = 40;

type Change = Omit<TaskOf<'change'>, 'kind' | 'target'>;

/** How much of an item is meant: of a series just the one time, unless more was said. */
function operationTarget(
  occurrence: Occurrence,
  scope: TargetDraft['scope'] = 'occurrence',
  { schedule }: Situation,
): OperationTarget {
  const { id: itemId, occurrenceKey } = occurrence;
  const item = schedule.events.find(({ id }) => id === itemId);
  const isSingle = occurrence.repeat.frequency === 'none';
  return isSingle || scope === 'series'
    ? { itemId, scope: 'series', occurrenceKey: item?.date ?? occurrenceKey }
    : { itemId, scope, occurrenceKey };
}

interface Place {
  date: string;
  startMinute: number;
}

/** The same weekday among some days, as "改到下周" means; else the first of them. */
function dayAmong(now: string, from: string, to: string): string {
  const date = addDays(from, ((dayDifference(from, now) % 7) + 7) % 7);
  return date <= to ? date : from;
}

/** A class at seven in the evening that goes to "八点" stays in the evening. */
function startNear(now: number, { startMinute = now, isHalfOpen }: Change): number {
  const later = startMinute + DAY / 2;
  const isLater = isHalfOpen && later < DAY && Math.abs(later - now) < Math.abs(startMinute - now);
  return isLater ? later : startMinute;
}

/** Where something goes that is there now. */
function movedTo(now: Place, change: Change): Place {
  const { to, shift = 0 } = change;
  const startMinute = startNear(now.startMinute, change);
  const date = change.date && to ? dayAmong(now.date, change.date, to) : (change.date ?? now.date);
  const minute = startMinute + shift;
  const days = Math.floor(minute / DAY);
  return { date: addDays(date, days), startMinute: minute - days * DAY };
}

const missingTime = (): ReplyPart => ({ text: t('editor.error.missingTime') });

/** Whether a change gives a time of day, which whole days have none of. */
const isTimeSet = ({ startMinute, shift = 0 }: Change): boolean =>
  startMinute !== undefined || shift % DAY !== 0;

/** Whether a change would put something at a time that the clock skips on that day. */
function isSkipped(now: Place & Pick<ScheduleItem, 'allDay'>, change: Change, zone: string): boolean {
  const { date, startMinute } = movedTo(now, change);
  return skippedTime(date, startMinute, zone, now.allDay && !isTimeSet(change));
}

/** A place on the user's clock as the clock of the item has it. */
function onClockOf(item: Pick<ScheduleItem, 'timeZone'>, place: Place, zone: string): Place {
  if (!item.timeZone || item.timeZone === zone) return place;
  const { date, minute } = zonedClock(wallTimeToInstant(place.date, place.startMinute, zone), item.timeZone);
  return { date, startMinute: minute };
}

/** What a change says of an item. What it leaves alone stays open, since the user may choose another item for it. */
function changedFields(occurrence: Occurrence, change: Change, zone: string): CandidateOperation['after'] {
  const { displayDate, displayStartMinute, actualDate, allDay } = occurrence;
  const { title, duration, location } = change;
  const place = movedTo({ date: displayDate, startMinute: displayStartMinute }, change);
  const { date, startMinute } = onClockOf(occurrence, place, zone);
  const isTimed = isTimeSet(change);
  const becomesTimed = allDay && isTimed;
  return {
    ...emptyEvent,
    title: field(title),
    location: field(location),
    durationMinutes: field(duration ?? (becomesTimed ? HOUR : undefined)),
    ...((change.date || date !== actualDate) && { date: field(date) }),
    ...((isTimed || (!allDay && startMinute !== occurrence.startMinute)) && {
      startMinute: field(startMinute),
    }),
    ...(becomesTimed && { allDay: field(false) }),
  };
}

const itemsOf = (occurrences: readonly Occurrence[], { schedule }: Situation): ScheduleItem[] => {
  const ids = new Set(occurrences.map(({ id }) => id));
  return schedule.events.filter(({ id }) => ids.has(id)).slice(0, MOST_OPTIONS);
};

/** A change of one stored item; without one, the user chooses among those that may be meant. */
function proposeChange(
  action: 'update' | 'delete',
  target: TargetDraft,
  after: CandidateOperation['after'],
  found: readonly Occurrence[],
  situation: Situation,
): B2Change {
  const [occurrence] = found;
  const aim = found.length === 1 && occurrence ? operationTarget(occurrence, target.scope, situation) : null;
  const isSame = (change: B2Change): boolean =>
    aim !== null &&
    change.target?.itemId === aim.itemId &&
    change.target.scope === aim.scope &&
    change.target.occurrenceKey === aim.occurrenceKey;
  const message = `有 ${found.length} 条日程符合，请选择是哪一条。`;
  const candidate: CandidateOperation = {
    // Another word on the same item takes the place of the first.
    operationId: situation.proposed.find(isSame)?.id ?? randomUUID(),
    action,
    status: aim ? 'ready' : 'blocked',
    targetDescription: target.words || target.date || null,
    linkedOperationId: null,
    reminderOffsetMinutes: null,
    after,
    issues: aim ? [] : [{ code: 'TARGET_UNCLEAR', field: null, message, severity: 'blocking' }],
    target: aim,
    targetOptions: itemsOf(found, situation),
  };
  return targetedChange(candidate, situation.schedule);
}

const notFound = (target: TargetDraft, situation: Situation): ReplyPart => {
  const { words, date } = target;
  const text = words || (date && dayName(date, situation));
  return {
    text: text ? noMatchText(text) : '是哪条日程？请告诉我标题或日期。',
  };
};

/** What one change is to be proposed for each: "下周的早会" are all of that week, else the user has to choose. */
function groupsOf(
  found: readonly Occurrence[],
  { isEach, to, scope }: TargetDraft,
): (readonly Occurrence[])[] {
  const isOneSeries = to !== undefined && new Set(found.map(({ id }) => id)).size === 1;
  // The first of them with all that follow.
  if (isOneSeries && scope === 'following') return [found.slice(0, 1)];
  if (isEach || isOneSeries) return found.map((occurrence) => [occurrence]);
  return found.length > 0 ? [found] : [];
}

export function answerCancel({ target }: TaskOf<'cancel'>, situation: Situation): ReplyPart {
  const found = findTargets(target, situation);
  const proposed = findProposed(target, situation, found);
  if (proposed.length > 0) {
    return {
      text: `${proposed.map(({ afterEvent }) => `“${afterEvent?.title}”`).join('')}已撤回。`,
      withdrawn: proposed.flatMap((change) => [change, ...linkedTo(change, situation.proposed)]),
    };
  }
  if (found.length === 0) return notFound(target, situation);
  const changes = groupsOf(found, target).map((group) =>
    proposeChange('delete', target, null, group, situation),
  );
  return { text: '', changes };
}

/** Changes what is only proposed so far. */
function changeProposed(change: B2Change, values: Change, situation: Situation): ReplyPart {
  const { afterEvent } = change;
  if (!afterEvent) return { text: '' };
  if (isSkipped(afterEvent, values, afterEvent.timeZone || situation.zone)) return missingTime();
  const becomesTimed = afterEvent.allDay && isTimeSet(values);
  const { title = afterEvent.title, location = afterEvent.location } = values;
  const { duration = becomesTimed ? HOUR : afterEvent.duration } = values;
  if (afterEvent.allDay && !becomesTimed && duration % DAY > 0) return { text: `“${title}”从几点开始？` };
  const event = {
    ...afterEvent,
    ...movedTo(afterEvent, values),
    ...(becomesTimed && { allDay: false }),
    ...(afterEvent.itemType === 'event' && { duration }),
    title,
    location,
  };
  return { text: '', changes: editItem(change, linkedTo(change, situation.proposed), event, undefined) };
}

export function answerChange(task: TaskOf<'change'>, situation: Situation): ReplyPart {
  const { kind: _, target, ...values } = task;
  const found = findTargets(target, situation);
  const proposed = findProposed(target, situation, found);
  if (proposed.length > 0) {
    const parts = proposed.map((change) => changeProposed(change, values, situation));
    return { text: parts[0]?.text ?? '', changes: parts.flatMap(({ changes = [] }) => changes) };
  }
  if (found.length === 0) return notFound(target, situation);
  // What goes to one day can't be all of several days.
  const isOnceEach = new Set(found.map(({ id }) => id)).size === found.length;
  const groups = values.date && !(target.isEach && isOnceEach) ? [found] : groupsOf(found, target);
  if (groups.some(({ length }) => length > 1) && values.shift !== undefined) {
    return {
      text: `有 ${found.length} 条日程符合，请说出日期或完整的标题。`,
      blocks: itemBlocks(found, situation),
    };
  }
  const isMissing = found.some(({ displayDate: date, displayStartMinute: startMinute, allDay }) =>
    isSkipped({ date, startMinute, allDay }, values, situation.zone),
  );
  if (isMissing) return missingTime();
  const changes = groups.flatMap((group) => {
    const [first] = group;
    const after = first && changedFields(first, values, situation.zone);
    return after ? [proposeChange('update', target, after, group, situation)] : [];
  });
  return { text: '', changes };
}
