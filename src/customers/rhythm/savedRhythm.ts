import {
  type DateKey,
  deleteScheduleItem,
  type ScheduleItem,
  updateScheduleItem,
  validateEvent,
} from '@/core';
import type { Customer } from '@/data/schemas';
import { t } from '@/i18n';
import { AppError } from '@/ui';
import { firstDate, rhythmRule } from '../followUps/contactRhythm';
import { rhythmReminder } from '../followUps/customerItems';
import { chosenRhythm, type RhythmDraft } from './rhythmDraft';

export interface RhythmSave {
  customer: Pick<Customer, 'id' | 'name'>;
  draft: RhythmDraft;
  /** The reminder that the sheet opened with. */
  opened: ScheduleItem | undefined;
  /** Of a reminder that is yet to be made. */
  newId: string;
  today: DateKey;
  zone: string;
}

type Schedule = readonly ScheduleItem[];

const newReminder = ({ customer, newId, today, zone, draft }: RhythmSave): ScheduleItem => ({
  id: newId,
  title: t('reminderSheet.title', { name: customer.name }),
  location: '',
  date: today,
  startMinute: draft.startMinute,
  duration: 1,
  itemType: 'reminder',
  categoryId: null,
  allDay: false,
  timeZone: zone,
  repeat: { frequency: 'none' },
  reminders: [0],
  durationSource: 'explicit',
});

/** The schedule with the rhythm that the user chose for a customer. Fails when its reminder has changed meanwhile. */
export function savedRhythm(items: Schedule, save: RhythmSave): Schedule {
  const { customer, draft, opened, today } = save;
  const stored = rhythmReminder(items, customer.id);
  // Another device may have set a rhythm, or another one.
  if (stored?.id !== opened?.id) throw new Error('The reminder changed while the sheet was open.');
  const revision = opened?.revision ?? 0;
  const rhythm = chosenRhythm(draft);
  if (!rhythm) return stored ? deleteScheduleItem(items, stored.id, 'series', stored.date, revision) : items;

  const { alarm: _, ...kept } = stored ?? newReminder(save);
  const date = firstDate(rhythm, today);
  const item: ScheduleItem = {
    ...kept,
    date,
    startMinute: draft.startMinute,
    repeat: rhythmRule(rhythm, date),
    ...(draft.alarm && { alarm: true }),
    customerId: customer.id,
    timeSource: 'explicit',
  };
  const problem = validateEvent(item);
  if (problem) throw new AppError(problem);
  return stored
    ? updateScheduleItem(items, item, 'series', stored.date, revision, [], true)
    : [...items, item];
}
