import type { CandidateOperation } from '@/data/schemas';
import type { MatterDay, ScheduleItem } from './types';

/** Items for tests; everything that a test doesn't name is plain and valid. */
export const event = (values: Partial<ScheduleItem> = {}): ScheduleItem => ({
  id: 'event',
  title: '例会',
  location: '',
  date: '2026-01-05',
  startMinute: 540,
  duration: 60,
  itemType: 'event',
  categoryId: null,
  allDay: false,
  repeat: { frequency: 'none' },
  reminders: [],
  ...values,
});

export const reminder = (values: Partial<ScheduleItem> = {}): ScheduleItem =>
  event({ id: 'reminder', title: '提醒', itemType: 'reminder', duration: 1, reminders: [0], ...values });

/** A change that the assistant proposes. */
export const candidateOperation = (values: Partial<CandidateOperation> = {}): CandidateOperation => ({
  operationId: 'operation',
  action: 'update',
  status: 'ready',
  targetDescription: null,
  linkedOperationId: null,
  reminderOffsetMinutes: null,
  after: null,
  issues: [],
  ...values,
});

export const day = (values: Partial<MatterDay> = {}): MatterDay => ({
  id: 'day',
  title: '周年纪念',
  targetDate: '2026-05-20',
  count: 'to',
  note: '',
  pinned: false,
  linkedEventId: null,
  background: 'none',
  photoUri: null,
  blur: 0,
  overlay: 0.4,
  createdAt: '2026-01-01T00:00:00.000Z',
  revision: 1,
  ...values,
});

/** Freezes a value and all it holds, so that altering it throws. */
export const frozen = <T>(value: T): T => {
  if (typeof value === 'object' && value !== null && !Object.isFrozen(value)) {
    Object.freeze(value);
    for (const member of Object.values(value)) frozen(member);
  }
  return value;
};
