import { randomUUID } from 'node:crypto';
import { candidateToEvent, type Provenance, type ScheduleItem } from '@/core';
import type { B2Change } from '@/data/schemas';
import { skippedTime } from '@/editor/repeat/skippedTime';
import { t } from '@/i18n';
import { timeBefore } from '../proposal/linkedReminders';
import type { ItemDraft } from '../tasks';
import { draftedEvent } from './candidateFields';
import { findPeople, type Person } from './people';
import type { ReplyPart, Situation } from './situation';
import { findProposed, findTargets } from './targets';

/** Under this name waits what the user was asked a time for. */
export const OPEN_QUESTION = 'question';

/** By this the app tells later what came from one message to the assistant. */
const provenanceOf = ({ message, now }: Situation): Provenance => ({
  batchId: message.requestId,
  source: 'ai',
  createdAt: now.toISOString(),
});

const created = (afterEvent: ScheduleItem, checks: string[] = []): B2Change => ({
  id: randomUUID(),
  kind: afterEvent.itemType,
  action: 'create',
  afterEvent,
  checks,
  issues: [],
  blocked: false,
});

const DAY = 1440;
const NINE = 9 * 60;

/** A whole day begins at midnight: nobody wants to be reminded then, but at nine on a day before. */
const leadOf = ({ allDay }: ScheduleItem, minutes: number): number =>
  allDay ? Math.max(1, Math.ceil(minutes / DAY)) * DAY - NINE : minutes;

/** A reminder some minutes before an event. */
function reminderOf(
  event: ScheduleItem,
  minutes: number,
  { isAlarm }: ItemDraft,
  situation: Situation,
): B2Change {
  const { timeZone } = event;
  const lead = leadOf(event, minutes);
  const { date, startMinute } = timeBefore(event, lead);
  return created({
    id: randomUUID(),
    title: event.title,
    location: '',
    date,
    startMinute,
    duration: 1,
    itemType: 'reminder',
    categoryId: null,
    allDay: false,
    repeat: event.repeat,
    reminders: [0],
    ...(timeZone !== undefined && { timeZone }),
    ...(isAlarm && { alarm: true }),
    linkedEventId: event.id,
    reminderOffsetMinutes: lead,
    titleFromEvent: true,
    provenance: provenanceOf(situation),
  });
}

/** The reminders of an event that a draft asks for. */
const remindersOf = (event: ScheduleItem, draft: ItemDraft, situation: Situation): B2Change[] =>
  (draft.leads ?? []).map((minutes) => reminderOf(event, minutes, draft, situation));

/** The changes that put something into the schedule; none while its time is open. */
function createItem(draft: ItemDraft, situation: Situation, customer?: Person): B2Change[] {
  const item = candidateToEvent(randomUUID(), draftedEvent(draft), situation.zone);
  if (!item) return [];
  const event: ScheduleItem = {
    ...item,
    ...(customer && { customerId: customer.id }),
    provenance: provenanceOf(situation),
  };
  const { guessed = [] } = draft;
  const checks = [...guessed, ...(event.durationSource === 'estimated' ? ['durationMinutes'] : [])];
  const change = {
    ...created(event, checks),
    ...(customer?.changeId !== undefined && { requires: customer.changeId }),
  };
  const reminders = remindersOf(event, draft, situation);
  return [change, ...reminders.map((reminder) => ({ ...reminder, linkedTo: change.id }))];
}

/** Reminders of an event that is in the schedule already, as in "例会提前半小时提醒我". */
function remindOfStored(draft: ItemDraft, situation: Situation): B2Change[] {
  const { title: words, date, startMinute, leads = [] } = draft;
  if (leads.length === 0 || (date && startMinute !== undefined)) return [];
  const [occurrence, ...others] = findTargets({ words, date }, situation);
  const event = situation.schedule.events.find(({ id }) => id === occurrence?.id);
  if (event?.itemType !== 'event' || others.length > 0) return [];
  return remindersOf(event, draft, situation);
}

/** Reminders of what is only proposed so far, as in "再提前半小时提醒我". */
function remindOfProposed(draft: ItemDraft, situation: Situation): B2Change[] {
  const { title, date, leads = [] } = draft;
  if (leads.length === 0 || date) return [];
  const [parent] = findProposed({ words: title === '提醒' ? '' : title }, situation);
  const event = parent?.afterEvent;
  if (!parent || event?.itemType !== 'event') return [];
  const reminders = remindersOf(event, draft, situation);
  // The event comes again, so that the reply shows what the reminders are for.
  return [{ ...parent }, ...reminders.map((reminder) => ({ ...reminder, linkedTo: parent.id }))];
}

/** Puts something into the schedule. A known customer's name in it makes it theirs. */
export function answerCreate(draft: ItemDraft, situation: Situation): ReplyPart {
  const stored = remindOfStored(draft, situation);
  const reminders = stored.length > 0 ? stored : remindOfProposed(draft, situation);
  if (reminders.length > 0) return { text: '', changes: reminders };
  const { date, startMinute, isAllDay = false } = draft;
  if (date && startMinute !== undefined && skippedTime(date, startMinute, situation.zone, isAllDay)) {
    return { text: t('editor.error.missingTime'), offers: { [OPEN_QUESTION]: draft } };
  }
  const people = draft.person ? findPeople(draft.person, situation) : [];
  const [person] = people.length === 1 ? people : [];
  const changes = createItem(draft, situation, person);
  if (changes.length > 0) return { text: '', changes };
  return {
    text: `“${draft.title}”安排在什么时候？请告诉我日期和时间。`,
    offers: { [OPEN_QUESTION]: draft },
  };
}
