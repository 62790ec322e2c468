/*
 * Drives the schedule store through loading, writing and plans on a test repository. Loading also
 * gives a zone to items that lack one, and several tests make that save fail in different ways to
 * see that the list is still shown. The write tests start calls without waiting for each other, to
 * prove that each works on the stored list and not on the one on screen. Where a test needs one
 * repository method to misbehave, it copies the repository and replaces that method.
 */
import { describe, expect, it } from 'vitest';
import type { OperationPlan, ScheduleItem } from '@/core';
import { event } from '@/core/testItems';
import { t } from '@/i18n';
import type { LocalState } from '../state/localState';
import { createScheduleStore } from './scheduleStore';
import { shows, testRepository } from './testRepository';

const zone = 'Asia/Shanghai';
const initialized = { events: true, categories: true };
/**
 * Its presence is what matters: while an import is pending, the save of the zones is refused.
 */
const pendingImport: LocalState['import'] = {
  id: 'import',
  targetId: 'user',
  epoch: 'epoch',
  localRevision: 0,
  mode: 'merge',
  entities: [],
  files: [],
  cursor: 0,
  batch: null,
};

/**
 * The default event has no zone, so a plain start already includes one save.
 */
const started = async (values: Partial<LocalState> = {}) => {
  const { repository, fail } = testRepository({ initialized, events: [event()], ...values });
  const store = createScheduleStore(repository, zone);
  const stop = store.start();
  await shows(store, ({ ready }) => ready);
  return { repository, fail, store, stop };
};

/**
 * Depends on nothing but the list it is given, as `setEvents` requires, because it runs the update
 * twice.
 */
const rename = (id: string, title: string) => (events: readonly ScheduleItem[]) =>
  events.map((item) => (item.id === id ? { ...item, title } : item));

/**
 * The execution id follows from the item's id, so two plans for the same item count as the same
 * execution.
 */
const addPlan = (id: string): OperationPlan => ({
  executionId: `add-${id}`,
  planId: 'plan',
  version: 1,
  operations: [{ id: 'add', action: 'create', after: event({ id }) }],
  expected: [],
});

describe('the schedule store', () => {
  it('gives items a zone once', async () => {
    const { repository, store, stop } = await started();
    expect(store.snapshot().events).toMatchObject([{ timeZone: zone }]);
    const { revision } = await repository.read();
    // One save for the zones, and no other.
    expect(revision).toBe(1);

    stop();
    // The second load finds a zone on every item and must not save again.
    store.start();
    await repository.read();
    await store.drained();
    expect((await repository.read()).revision).toBe(revision);
  });

  it.each<[string, Partial<LocalState>]>([
    ['while an import is pending', { import: pendingImport }],
    ['when the cloud would refuse an item', { events: [event({ reminders: Array(17).fill(5) })] }],
  ])('shows the list as it is %s', async (_, values) => {
    const { store } = await started(values);
    expect(store.snapshot()).toMatchObject({ error: null, events: [{ id: 'event' }] });
    // The missing zone shows that the save was refused and the list as read was used instead.
    expect(store.snapshot().events[0]).not.toHaveProperty('timeZone');
  });

  it('shows the list as it is when the disk is full', async () => {
    const { repository } = testRepository({ initialized, events: [event()] });
    // This is no stale change, so the store doesn't try again but shows what it has read.
    const saveSchedule = () => Promise.reject(new Error('database or disk is full'));
    const store = createScheduleStore({ ...repository, saveSchedule }, zone);
    store.start();
    const view = await shows(store, ({ ready }) => ready);
    expect(view).toMatchObject({ error: null, events: [{ id: 'event' }] });
  });

  it('keeps an item that arrives while it gives the others a zone', async () => {
    const { repository } = testRepository({ initialized, events: [event()] });
    // Only the first save is disturbed; otherwise the store would use up its three attempts and
    // report an error.
    let interrupted = false;
    const store = createScheduleStore(
      {
        ...repository,
        async saveSchedule(events, lastRead) {
          if (!interrupted) {
            interrupted = true;
            await repository.transact((state) => {
              state.events.push(event({ id: 'arrived' }));
            }, 'remote');
          }
          // `lastRead` lacks the item that has just arrived, so this save fails as stale. The
          // store reads again, finds two items without a zone and saves both.
          return repository.saveSchedule(events, lastRead);
        },
      },
      zone,
    );
    store.start();
    const { events, error } = await shows(store, ({ ready }) => ready);
    expect(error).toBeNull();
    expect(events).toMatchObject([{ timeZone: zone }, { id: 'arrived', timeZone: zone }]);
  });

  it('runs writes one after another, each on the result of the one before', async () => {
    const { store } = await started();
    const { setEvents } = store.snapshot();
    // Throws in the trial run on the shown list, before anything joins the queue, so the writes
    // after it aren't held up.
    const failing = setEvents(() => {
      throw new Error('refused');
    });
    // Both trial runs see only the first event. The rename must then run again on the stored list,
    // or it would drop the item that the first write adds.
    const writes = [
      setEvents((events) => [...events, event({ id: 'new', timeZone: zone })]),
      setEvents(rename('event', '改期')),
    ];
    await expect(failing).rejects.toThrow('refused');
    await Promise.all(writes);
    expect(store.snapshot().events.map(({ id, title }) => [id, title])).toEqual([
      ['event', '改期'],
      ['new', event().title],
    ]);
  });

  it('makes a write to what has arrived while it waited', async () => {
    const { repository, store } = await started();
    // Not awaited, so the rename below starts while the screen's list still lacks this item.
    const other = repository.transact((state) => {
      state.events.push(event({ id: 'cloud', timeZone: zone }));
    }, 'remote');
    await store.snapshot().setEvents(rename('event', '改期'));
    await other;
    expect(store.snapshot().events.map(({ id, title }) => [id, title])).toEqual([
      ['event', '改期'],
      ['cloud', event().title],
    ]);
  });

  it('applies a plan once, and hands a stale one the latest list', async () => {
    const { store } = await started();
    const { executePlan, events } = store.snapshot();
    expect(await executePlan(addPlan('new'))).toMatchObject({ planId: 'plan', replayed: false });
    // The same execution id gives back the earlier receipt, marked as replayed, and adds no second
    // item.
    expect(await executePlan(addPlan('new'))).toMatchObject({ replayed: true });
    const target = { itemId: 'event', scope: 'series', occurrenceKey: event().date } as const;
    // A new execution id, so this is no replay; it fails because the expected titles differ from
    // the stored ones.
    const stale: OperationPlan = {
      ...addPlan('other'),
      operations: [{ id: 'delete', action: 'delete', target }],
      expected: events.map((item) => ({ ...item, title: '旧标题' })),
    };
    // The list includes "new", which the caller's `events` lacked, and still has the event that
    // the plan wanted to delete.
    await expect(executePlan(stale)).rejects.toMatchObject({
      latestEvents: [{ id: 'event' }, { id: 'new' }],
    });
  });

  it('writes nothing before it is loaded or after a failed read', async () => {
    const { repository, fail } = testRepository({ initialized, events: [event()] });
    const fresh = createScheduleStore(repository, zone);
    // Not started yet, so `ready` is still false; the two commands refuse with different texts.
    await expect(fresh.snapshot().setEvents((events) => events)).rejects.toThrow(t('data.schedule.loading'));
    await expect(fresh.snapshot().executePlan(addPlan('a'))).rejects.toThrow(
      t('data.schedule.loadBeforePlan'),
    );

    fail(true);
    fresh.start();
    await shows(fresh, ({ error }) => error === t('data.schedule.loadFailed'));
    fail(false);
    // The error outlasts the failure itself. The update would have emptied the list, so the one
    // event left proves that nothing was written.
    await expect(fresh.snapshot().setEvents(() => [])).rejects.toThrow(t('data.schedule.loadFailed'));
    expect((await repository.read()).events).toHaveLength(1);
  });

  it('says what helps where the stored data are damaged', async () => {
    const { repository } = testRepository({ initialized });
    // "not a database" in the message is what marks the data as damaged, and that replaces the
    // usual text for a failed load.
    const loadSchedule = () => Promise.reject(new Error('Error code 26: file is not a database'));
    const fresh = createScheduleStore({ ...repository, loadSchedule }, zone);
    fresh.start();
    // `error` is null until the load has failed, hence the fallback to false.
    await shows(fresh, ({ error }) => error?.includes('重新登录') ?? false);
  });
});
