import type { ScheduleItem } from '@/core';
import { event } from '@/core/testItems';
import type { B2Card, B2Change, B2Conversation, B2Execution, B2Proposal, B2Turn } from '@/data/schemas';

type EventCard = Extract<B2Card, { kind: 'event' }>;

/** Records of the assistant for tests; what a test doesn't name is plain and valid. */
export const eventCard = (
  values: Partial<ScheduleItem> = {},
  card: Partial<Omit<EventCard, 'kind' | 'value'>> = {},
): EventCard => {
  const value = event(values);
  return {
    kind: 'event',
    reference: { kind: value.itemType, id: value.id },
    value,
    linkedReminders: [],
    category: null,
    actualDate: value.date,
    occurrenceKey: value.date,
    ...card,
  };
};

export const change = (values: Partial<B2Change> = {}): B2Change => ({
  id: 'change',
  kind: 'event',
  action: 'create',
  checks: [],
  issues: [],
  blocked: false,
  ...values,
});

const later = '2999-01-01T00:00:00.000Z';

export const proposal = (changes: B2Change[] = [change()], values: Partial<B2Proposal> = {}): B2Proposal => ({
  id: 'proposal',
  version: 1,
  ownerId: 'u1',
  epoch: 'epoch',
  changes,
  expectedEvents: [],
  expectedDays: [],
  categories: [],
  questions: [],
  expiresAt: later,
  manualFields: {},
  ...values,
});

export const turn = (values: Partial<B2Turn> = {}): B2Turn => ({
  id: 'turn',
  role: 'assistant',
  text: '好的',
  blocks: [],
  photos: [],
  createdAt: '2026-01-05T01:00:00.000Z',
  ...values,
});

export const conversation = (values: Partial<B2Conversation> = {}): B2Conversation => ({
  protocol: 1,
  id: 'conversation',
  ownerId: 'u1',
  epoch: 'epoch',
  revision: 1,
  turns: [],
  proposal: null,
  expiresAt: later,
  ...values,
});

export const execution = (values: Partial<B2Execution> = {}): B2Execution => ({
  executionId: 'execution',
  approvalId: 'approval',
  timeZone: 'Asia/Shanghai',
  proposalId: 'proposal',
  version: 1,
  ownerId: 'u1',
  epoch: 'epoch',
  deviceId: 'device',
  expiresAt: later,
  operations: [{ id: 'change', action: 'create', after: event() }],
  dayOperations: [],
  expectedEvents: [],
  expectedDays: [],
  customerChanges: [],
  ...values,
});
