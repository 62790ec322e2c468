import { describe, expect, it } from 'vitest';
import type { B2Execution, SyncDay } from '@/data/schemas';
import { event, frozen, reminder } from '../testItems';
import type { PlanOperation } from '../types';
import { applyAssistantChanges, reviewedAssistantDays } from './assistantChanges';

const day = (values: Partial<SyncDay> = {}): SyncDay => ({
  id: 'day',
  title: '开业',
  targetDate: '2026-03-01',
  count: 'to',
  note: '',
  pinned: false,
  linkedEventId: null,
  background: 'sand',
  mediaId: 'photo',
  blur: 0,
  overlay: 0.4,
  createdAt: '2026-01-01T00:00:00.000Z',
  revision: 1,
  ...values,
});

const execution = (values: Partial<B2Execution>): B2Execution => ({
  executionId: 'execution',
  approvalId: 'approval',
  timeZone: 'Asia/Shanghai',
  proposalId: 'proposal',
  version: 1,
  ownerId: 'owner',
  epoch: 'epoch',
  deviceId: 'device',
  expiresAt: '2026-01-02T00:00:00Z',
  operations: [],
  dayOperations: [],
  expectedEvents: [],
  expectedDays: [],
  customerChanges: [],
  ...values,
});

const state = frozen({
  events: [event(), reminder()],
  days: [
    day(),
    day({ id: 'linked', linkedEventId: 'event' }),
    day({ id: 'odd', linkedEventId: 'reminder', revision: 4 }),
  ],
});
const [first, linked] = state.days;

const deletion = (itemId: string): PlanOperation => ({
  id: `delete-${itemId}`,
  action: 'delete',
  target: { itemId, scope: 'series', occurrenceKey: '2026-01-05' },
});

/** Applies changes that were reviewed on the state as it is. */
const apply = (values: Partial<B2Execution>) =>
  applyAssistantChanges(
    state,
    frozen(execution({ expectedEvents: state.events, expectedDays: state.days, ...values })),
  );

describe('applyAssistantChanges', () => {
  it('leaves the lists alone when only customers change', () => {
    expect(apply({ customerChanges: ['customer'] })).toEqual(state);
  });

  it('changes, adds and deletes days, and drops links to what is no event', () => {
    const renamed = day({ title: '重新开业', revision: 2 });
    const added = day({ id: 'new', mediaId: null });
    const result = apply({
      operations: [deletion('event')],
      dayOperations: [
        { id: 'a', before: day(), after: renamed },
        { id: 'b', before: null, after: added },
      ],
    });
    expect(result.events).toEqual([reminder()]);
    expect(result.days).toEqual([
      day({ id: 'linked', revision: 2 }),
      day({ id: 'odd', revision: 5 }),
      renamed,
      added,
    ]);
  });

  it.each<[string, Partial<B2Execution>]>([
    ['Choose at least one change.', {}],
    [
      'This confirmation contains duplicate changes.',
      {
        operations: [deletion('event')],
        dayOperations: [{ id: 'delete-event', before: day(), after: null }],
      },
    ],
    [
      'A Day or its event link changed. Review the latest changes.',
      {
        operations: [deletion('event')],
        expectedDays: [day({ id: 'linked', linkedEventId: 'event', note: '旧' })],
      },
    ],
    [
      'Choose one reviewed action for each saved item.',
      { operations: [deletion('event'), { ...deletion('event'), id: 'again' }] },
    ],
    ['Choose one action for each Day.', { dayOperations: [{ id: 'a', before: null, after: null }] }],
    [
      'This Day changed. Review it again.',
      { dayOperations: [{ id: 'a', before: day({ note: '旧' }), after: null }] },
    ],
    ['This Day update is invalid.', { dayOperations: [{ id: 'a', before: day(), after: day() }] }],
    [
      'This Day update is invalid.',
      { dayOperations: [{ id: 'a', before: day(), after: day({ id: 'x', revision: 2 }) }] },
    ],
  ])('fails with "%s"', (message, values) => {
    expect(() => apply(values)).toThrow(message);
  });

  it('refuses a day that could not be read again', () => {
    const broken = day({ targetDate: '2026-02-30', revision: 2 });
    const dayOperations = [{ id: 'a', before: day(), after: broken }];
    expect(() => apply({ dayOperations })).toThrow('Choose a valid calendar date.');
  });
});

it('reviews the days that are named or linked to a changed item', () => {
  const named = { id: 'a', before: day(), after: null };
  expect(reviewedAssistantDays(state.days, [deletion('event')], [named])).toEqual([first, linked]);
});
