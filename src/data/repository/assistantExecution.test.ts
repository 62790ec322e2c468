/*
 * Runs approved change sets through a repository on an in-memory database, from the call down to
 * the stored state. The shared start state and the default execution fit each other, so each test
 * alters just the part it is about. Covered are a change that succeeds and is repeated, changes
 * refused for account, time or category, a result that could not be read again, and a failing
 * check from the caller.
 */
import { describe, expect, it } from 'vitest';
import { day, event } from '@/core/testItems';
import { type B2Execution, b2ExecutionSchema } from '@/data/schemas';
import { t } from '@/i18n';
import { openDatabaseFile } from '@/platform/sqlite.node';
import { copyJson } from '../json/copies';
import { savedSchedule } from '../records/savedSchedule';
import { localEntities } from '../state/syncEntities';
import { countedIds, stateWith } from '../testStates';
import { createLocalRepository } from './repository';
import { createSqliteStateStore } from './sqliteStateStore';

/**
 * Owner and epoch must equal those of the execution below, or it is refused as meant for another
 * account.
 */
const user = {
  sourceOwnerId: 'user',
  binding: { userId: 'user', epoch: 'epoch', cursor: 0, lastSuccess: null },
};
/**
 * Has the values that savedSchedule would otherwise fill in, so the stored event and the expected
 * one look alike.
 */
const meeting = event({ colorId: null, revision: 0 });
const photoUri = 'file:///photo.jpg';

/**
 * Each entry stands for a case: 'adrift' is in a category that is gone, 'held' links to an event
 * known only from `heldCloud`, 'linked' will lose its event, and 'plain' has a photo to keep.
 */
const start = stateWith({
  ...user,
  events: [meeting, event({ id: 'adrift', categoryId: 'lost' })],
  days: [
    day({ id: 'held', linkedEventId: 'newer', photoUri }),
    day({ id: 'linked', linkedEventId: 'event' }),
    day({ id: 'plain', photoUri }),
  ],
  media: [{ id: 'photo', uri: photoUri, ownerId: 'user' }],
  heldCloud: { 'event:newer': { kind: 'event', entityId: 'newer', revision: 1 } },
});

/**
 * Change sets carry days in their synced form, which differs from the stored one: it has no
 * `photoUri`.
 */
const syncDay = (id: string) =>
  localEntities(start).flatMap(({ kind, value }) => (kind === 'day' && value.id === id ? [value] : []));

/**
 * By default this deletes the event and pins the day 'plain'. The given values replace whole
 * fields, so new `operations` leave the day operation in place.
 */
const execution = (values: Partial<B2Execution> = {}): B2Execution =>
  b2ExecutionSchema.parse({
    executionId: 'execution',
    approvalId: 'approval',
    proposalId: 'proposal',
    version: 1,
    ownerId: 'user',
    epoch: 'epoch',
    deviceId: 'device',
    expiresAt: '2999-01-01T00:00:00Z',
    operations: [
      {
        id: 'remove',
        action: 'delete',
        target: { itemId: 'event', scope: 'series', occurrenceKey: meeting.date },
      },
    ],
    dayOperations: syncDay('plain').map((before) => ({
      id: 'pin',
      before,
      after: { ...before, pinned: true, revision: 2 },
    })),
    expectedEvents: [meeting],
    expectedDays: [...syncDay('linked'), ...syncDay('plain')],
    ...values,
  });

/**
 * Each repository gets a database and a copy of the state of its own, so no test sees what another
 * wrote.
 */
const repositoryWith = (state = start) => {
  const database = openDatabaseFile(':memory:');
  return createLocalRepository(
    createSqliteStateStore(
      async () => database,
      async () => copyJson(state),
    ),
    countedIds(),
  );
};

const passes = (): void => undefined;

describe('executeAssistant', () => {
  it('applies events and days together, once', async () => {
    const repository = repositoryWith();
    const first = await repository.executeAssistant(execution(), passes);
    expect(first).toMatchObject({
      replayed: false,
      previous: [{ id: 'event' }, { id: 'adrift' }],
      receipt: { planId: 'proposal', operationIds: ['remove', 'pin'] },
    });
    // 'adrift' may stay in its lost category because it was there before. 'held' keeps its link
    // and revision, as its event is merely unreadable here, while 'linked' loses its link and
    // moves to revision 2.
    const state = await repository.read();
    expect(state).toMatchObject({
      events: [{ id: 'adrift', categoryId: 'lost' }],
      days: [
        { id: 'held', linkedEventId: 'newer', revision: 1, photoUri },
        { id: 'linked', linkedEventId: null, revision: 2 },
        { id: 'plain', pinned: true, photoUri },
      ],
      outbox: [{ assistantApproval: 'approval', operations: { length: 3 } }],
    });

    // Without a binding a new execution would be refused. The repeated one still gets its receipt,
    // because receipts are looked up before the account is compared.
    await repository.transact((stored) => {
      stored.binding = null;
    }, 'remote');
    const second = await repository.executeAssistant(execution(), passes);
    expect(second).toEqual({ receipt: first.receipt, replayed: true });
    // The version is part of the fingerprint, so the same id with version 2 no longer matches its
    // receipt.
    await expect(repository.executeAssistant(execution({ version: 2 }), passes)).rejects.toThrow(
      'This execution ID belongs to different changes.',
    );
    expect((await repository.read()).outbox).toEqual(state.outbox);
  });

  // The new event in the last row has no earlier category to stay in, unlike 'adrift', so an
  // unknown one is refused.
  it.each<[string, Partial<B2Execution>, 'accountChanged' | 'categoryChanged']>([
    ['another device', { deviceId: 'other' }, 'accountChanged'],
    ['another epoch', { epoch: 'other' }, 'accountChanged'],
    ['an earlier time', { expiresAt: '2020-01-01T00:00:00Z' }, 'accountChanged'],
    [
      'a deleted category',
      { operations: [{ id: 'add', action: 'create', after: event({ id: 'new', categoryId: 'gone' }) }] },
      'categoryChanged',
    ],
  ])('refuses changes for %s', async (_, values, text) => {
    const repository = repositoryWith();
    await expect(repository.executeAssistant(execution(values), passes)).rejects.toMatchObject({
      message: t(`data.execution.${text}`),
      stale: true,
    });
    // Revision 0 shows that the refused change stored nothing.
    expect((await repository.read()).revision).toBe(0);
  });

  it('keeps a series that the change would make unreadable', async () => {
    // The series and this patch are each fine alone. Once the series is all-day, the patch laid
    // over it gives an all-day item starting at minute 600, which only savedSchedule notices, as
    // it checks occurrences too.
    const moved = { '2026-01-12': { patch: { startMinute: 600 } } };
    const events = savedSchedule([event({ repeat: { frequency: 'daily' }, exceptions: moved })]);
    const operations = events.map((item) => ({
      id: 'all-day',
      action: 'update' as const,
      target: { itemId: item.id, scope: 'series' as const, occurrenceKey: item.date },
      after: {
        ...item,
        allDay: true,
        startMinute: 0,
        duration: 1440,
        repeat: { frequency: 'daily' as const },
      },
    }));
    const repository = repositoryWith(stateWith({ ...user, events }));
    const change = execution({ operations, dayOperations: [], expectedEvents: events, expectedDays: [] });
    await expect(repository.executeAssistant(change, passes)).rejects.toThrow('Invalid saved schedule.');
    expect((await repository.read()).events).toEqual(events);
  });

  it('stops when its check fails', async () => {
    // The check's own error must reach the caller, not one worded by the repository.
    const refuse = (): never => {
      throw new Error('signed out');
    };
    await expect(repositoryWith().executeAssistant(execution(), refuse)).rejects.toThrow('signed out');
  });
});
