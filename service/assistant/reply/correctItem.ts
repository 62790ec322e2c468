import { randomUUID } from 'node:crypto';
import {
  addDays,
  type Occurrence,
  type OperationTarget,
  type ScheduleItem,
  wallTimeToInstant,
  zonedClock,
} from '@/core';
import type { B2Change, CandidateOperation } from '@/data/schemas';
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

/** Where something goes that is there now. */
function movedTo(now: Place, { date = now.date, startMinute = now.startMinute, shift = 0 }: Change): Place {
  const minute = startMinute + shift;
  const days = Math.floor(minute / DAY);
  return { date: addDays(date, days), startMinute: minute - days * DAY };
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
  const isTimed = change.startMinute !== undefined || change.shift !== undefined;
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

export function answerCancel({ target }: TaskOf<'cancel'>, situation: Situation): ReplyPart {
  const found = findTargets(target, situation);
  const groups = target.isEach ? found.map((occurrence) => [occurrence]) : found.length > 0 ? [found] : [];
  if (groups.length > 0) {
    return {
      text: '',
      changes: groups.map((group) => proposeChange('delete', target, null, group, situation)),
    };
  }
  const change = findProposed(target, situation);
  if (!change) return notFound(target, situation);
  const text = `“${change.afterEvent?.title}”已撤回。`;
  return { text, withdrawn: [change, ...linkedTo(change, situation.proposed)] };
}

/** Changes what is only proposed so far. */
function changeProposed(change: B2Change, values: Change, situation: Situation): ReplyPart {
  const { afterEvent } = change;
  if (!afterEvent) return { text: '' };
  const { title = afterEvent.title, location = afterEvent.location, duration = afterEvent.duration } = values;
  const event = { ...afterEvent, ...movedTo(afterEvent, values), title, location, duration };
  return { text: '', changes: editItem(change, linkedTo(change, situation.proposed), event, undefined) };
}

export function answerChange(task: TaskOf<'change'>, situation: Situation): ReplyPart {
  const { kind: _, target, ...values } = task;
  const found = findTargets(target, situation);
  const proposed = found.length === 0 ? findProposed(target, situation) : undefined;
  if (proposed) return changeProposed(proposed, values, situation);
  const [first] = found;
  if (!first) return notFound(target, situation);
  if (found.length > 1 && values.shift !== undefined) {
    return {
      text: `有 ${found.length} 条日程符合，请说出日期或完整的标题。`,
      blocks: itemBlocks(found, situation),
    };
  }
  const after = changedFields(first, values, situation.zone);
  return { text: '', changes: [proposeChange('update', target, after, found, situation)] };
}
