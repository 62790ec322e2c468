import type { ScheduleItem } from '@/core';
import {
  type B2Card,
  type B2Change,
  type B2Proposal,
  b2ProposalSchema,
  type SyncCategory,
} from '@/data/schemas';

export type ItemRow = Extract<B2Card, { kind: 'event' }>;

type Needed = 'id' | 'title' | 'date' | 'startMinute' | 'duration' | 'timeZone';

/** An event that takes place once. */
export const sampleItem = (
  values: Pick<ScheduleItem, Needed> & Partial<Omit<ScheduleItem, Needed>>,
): ScheduleItem => ({
  location: '',
  itemType: 'event',
  categoryId: null,
  allDay: false,
  repeat: { frequency: 'none' },
  reminders: [],
  ...values,
});

/** An item as a reply shows it, on its first day unless another one is named. */
export const sampleRow = (
  value: ScheduleItem,
  category: SyncCategory,
  date = value.date,
  more: Pick<ItemRow, 'parent' | 'series'> = {},
): ItemRow => ({
  kind: 'event',
  reference: { kind: value.itemType, id: value.id, occurrenceKey: date },
  value,
  linkedReminders: [],
  category,
  actualDate: date,
  occurrenceKey: date,
  ...more,
});

type SampleChange = Pick<B2Change, 'id' | 'action'> & Partial<B2Change>;

/** A proposal with one change that nothing stands in the way of. */
export const proposalOf = (id: string, change: SampleChange): B2Proposal =>
  b2ProposalSchema.parse({
    id,
    version: 1,
    ownerId: 'qa',
    epoch: null,
    changes: [{ kind: 'event', checks: [], issues: [], blocked: false, ...change }],
    expectedEvents: [],
    expectedDays: [],
    categories: [],
    questions: [],
    expiresAt: '2099-01-01T00:00:00Z',
  });
