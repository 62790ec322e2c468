/*
 * Builds saved items and reply rows around one day, with a trip and a three-day holiday that run
 * past it. Each item passes through one helper that sets day and zone, and rows wrap an item with
 * its category and, for a linked reminder, its parent event. The same holiday serves as a row and
 * as the event of the sample proposal.
 */
import type { ScheduleItem } from '@/core';
import type { B2Proposal, SyncCategory } from '@/data/schemas';
import { type ItemRow, proposalOf, sampleItem, sampleRow } from '../sampleRecords';

const DATE = '2026-10-20';

const work: SyncCategory = { id: 'work', name: 'Work', colorId: 'sage', colorMode: 'fixed' };

const item = (
  id: string,
  title: string,
  startMinute: number,
  duration: number,
  values: Partial<ScheduleItem> = {},
): ScheduleItem =>
  sampleItem({ id, title, date: DATE, startMinute, duration, timeZone: 'Asia/Tokyo', ...values });

/**
 * The parent key is left out altogether when no parent is given; otherwise it carries the same
 * category and day as the row.
 */
const row = (value: ScheduleItem, parent?: ScheduleItem): ItemRow =>
  sampleRow(value, work, DATE, {
    ...(parent && { parent: { value: parent, category: work, actualDate: DATE, occurrenceKey: DATE } }),
  });

const reminder: Partial<ScheduleItem> = { itemType: 'reminder', reminders: [0] };

/**
 * Starts at 15:00 and lasts 49 hours: 900 + 2940 = 3840 minutes, which is 16:00 two days later.
 * The reminders below count back from this start: 885 is 15 minutes before it and 840 is 60.
 */
const trip = item('trip', 'Trip to Kyoto', 900, 2940, {
  location: 'Kyoto Station',
  note: 'Keep the tickets and the reservation at hand. '.repeat(14).trim(),
});

/** Of a reminder that belongs to the trip. */
const before: Partial<ScheduleItem> = {
  ...reminder,
  linkedEventId: trip.id,
  note: 'The bus leaves from the north exit.',
};

/**
 * Three whole days, 3 × 1440 = 4320 minutes from midnight.
 */
const holiday = item('holiday', 'Autumn holiday', 0, 4320, { allDay: true });

/** Rows of a reply, and saved items as its details show them. */
export const continuitySamples = {
  rows: [
    row(item('a', 'MATH 101', 530, 50)),
    row(item('b', 'PHYS 120', 570, 75)),
    row(item('c', 'CHEM 110', 660, 50)),
    row(item('d', 'HIST 204', 840, 75)),
    row(item('e', 'ENGL 150', 930, 75)),
    row(item('f', 'Return the library books', 1080, 1, { itemType: 'reminder' })),
    row(holiday),
    row(
      item('alarm', 'Leave for the station', 885, 1, { ...before, alarm: true, reminderOffsetMinutes: 15 }),
      trip,
    ),
  ],
  trip,
  wake: item('wake', 'Wake up', 450, 1, { ...reminder, alarm: true }),
  notification: item('notification', trip.title, 840, 1, { ...before, reminderOffsetMinutes: 60 }),
};

/** A proposal with one change: a holiday of three days. */
export const sampleProposal = (): B2Proposal =>
  proposalOf('qa-all-day', { id: 'all-day-create', action: 'create', afterEvent: holiday });
