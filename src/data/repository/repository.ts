import {
  changeMatterDays,
  type DayChange,
  type MatterDay,
  type OperationPlan,
  type ScheduleItem,
  scheduleSnapshotFingerprint,
} from '@/core';
import { type B2Execution, b2ExecutionSchema, syncBatchSchema } from '@/data/schemas';
import { t } from '@/i18n';
import { copyJson, lazyCopy, settledCopy } from '../json/copies';
import { sameJson } from '../json/sameJson';
import { type EventCategory, mapCategoryIds, normalizeCategories } from '../records/categories';
import { type ExecutionReceipt, executeEnvelope } from '../records/executionReceipts';
import { savedSchedule } from '../records/savedSchedule';
import { staleChange } from '../records/staleChange';
import { reconcileLinks } from '../state/links';
import { prepareLocalChange } from '../state/localChanges';
import { type LocalState, newLocalState } from '../state/localState';
import { type AssistantResult, applyExecution } from './assistantExecution';
import type { LocalStateStore } from './sqliteStateStore';

/**
 * "local" is a change by the user, which is queued for the cloud. "remote" changes come from the cloud or concern this
 * device alone, and "migration" fills a list for the first time; neither is sent.
 */
export type TransactionMode = 'local' | 'remote' | 'migration';

export interface PlanResult {
  events: ScheduleItem[];
  receipt: ExecutionReceipt;
  replayed: boolean;
}

export interface LocalRepository {
  /** The current state; the caller owns the copy. */
  read(): Promise<LocalState>;
  /** Calls the listener after every stored change; returns the function that ends it. */
  subscribe(listener: () => void): () => void;
  /** Alters the state as one transaction. The change alters the copy that it is given, and must not wait. */
  transact<R>(change: (state: LocalState) => R, mode?: TransactionMode, approvalId?: string): Promise<R>;
  /** Replaces everything stored by a new, empty state. */
  clearAll(): Promise<void>;
  discardUnreadable(): Promise<void>;
  loadSchedule(initial: () => ScheduleItem[]): Promise<ScheduleItem[]>;
  /** Stores a new list. With the list that the caller last read, a save over other changes is refused as stale. */
  saveSchedule(events: readonly ScheduleItem[], lastRead?: readonly ScheduleItem[]): Promise<void>;
  executePlan(plan: OperationPlan): Promise<PlanResult>;
  /** Applies an approved change set once. `check` throws to stop it. */
  executeAssistant(execution: B2Execution, check: () => void): Promise<AssistantResult>;
  /** Ends the wish for new reminders, if they were planned from the stored events. */
  markNotifications(events: readonly ScheduleItem[]): Promise<void>;
  loadCategories(initial: () => readonly EventCategory[]): Promise<EventCategory[]>;
  saveCategories(categories: readonly EventCategory[]): Promise<void>;
  deleteCategory(id: string, replacementId: string | null): Promise<void>;
  loadDays(): Promise<MatterDay[]>;
  commitDay(change: DayChange): Promise<MatterDay[]>;
}

const isSameSchedule = (events: readonly ScheduleItem[], others: readonly ScheduleItem[]): boolean =>
  sameJson(events, others) || scheduleSnapshotFingerprint(events) === scheduleSnapshotFingerprint(others);

export const createLocalRepository = (
  store: LocalStateStore,
  createId: () => string,
  now: () => string = () => new Date().toISOString(),
): LocalRepository => {
  const listeners = new Set<() => void>();
  const notify = (): void => {
    for (const listener of [...listeners]) listener();
  };

  const queueForCloud = (before: LocalState, after: LocalState, approvalId?: string): void => {
    if (before.import) throw new Error(t('data.importInProgress'));
    reconcileLinks(after);
    prepareLocalChange(before, after, createId, now());
    const added = after.outbox.slice(before.outbox.length);
    for (const { batchId, operations } of added) syncBatchSchema.parse({ batchId, operations });
    const last = added.at(-1);
    if (last && approvalId !== undefined) last.assistantApproval = approvalId;
  };

  const transact: LocalRepository['transact'] = async (change, mode = 'local', approvalId) => {
    let changed = false;
    const result = await store.update((before) => {
      const copy = lazyCopy(before);
      const changeResult = change(copy);
      const after = settledCopy(before, copy);
      if (mode === 'local') queueForCloud(before, after, approvalId);
      changed = !sameJson(before, after);
      const state = changed ? { ...after, revision: before.revision + 1 } : before;
      return { state, result: changeResult };
    });
    if (changed) notify();
    return result;
  };

  const read = (): Promise<LocalState> => store.read();

  return {
    read,

    subscribe(listener) {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },

    transact,

    async clearAll() {
      await store.replace(newLocalState(createId));
      notify();
    },

    discardUnreadable: () =>
      transact((state) => {
        state.unreadable = state.unreadable.filter(({ area }) => area === 'outbox');
      }, 'remote'),

    async loadSchedule(initial) {
      const { initialized, events } = await read();
      if (initialized.events) return events;
      await transact((state) => {
        if (state.initialized.events) return;
        state.events = savedSchedule(initial());
        state.initialized.events = true;
      }, 'migration');
      return (await read()).events;
    },

    async saveSchedule(events, lastRead) {
      const next = savedSchedule(copyJson(events));
      await transact((state) => {
        if (lastRead && !isSameSchedule(state.events, lastRead)) {
          throw staleChange(t('data.schedule.changed'));
        }
        state.events = next;
        state.initialized.events = true;
        state.notificationsPending = true;
      });
    },

    executePlan: (plan) =>
      transact((state) => {
        const { events, receipts, notificationsPending } = state;
        const result = executeEnvelope({ events, receipts, notificationsPending }, plan);
        Object.assign(state, result.state);
        return { events: state.events, receipt: result.receipt, replayed: result.replayed };
      }),

    async executeAssistant(execution, check) {
      const valid = b2ExecutionSchema.parse(execution);
      return transact(
        (state) => {
          check();
          return applyExecution(state, valid, now());
        },
        'local',
        valid.approvalId,
      );
    },

    markNotifications: (events) =>
      transact((state) => {
        if (isSameSchedule(state.events, events)) state.notificationsPending = false;
      }, 'remote'),

    async loadCategories(initial) {
      const { initialized, categories } = await read();
      if (initialized.categories) return categories;
      await transact((state) => {
        if (state.initialized.categories) return;
        state.categories = normalizeCategories(initial());
        state.initialized.categories = true;
      }, 'migration');
      return (await read()).categories;
    },

    saveCategories: (categories) =>
      transact((state) => {
        state.categories = normalizeCategories(categories);
        state.initialized.categories = true;
      }),

    deleteCategory: (id, replacementId) =>
      transact((state) => {
        if (replacementId !== null && !state.categories.some((category) => category.id === replacementId)) {
          throw new Error(t('data.categories.chooseExisting'));
        }
        const replace = (categoryId: string | null): string | null =>
          categoryId === id ? replacementId : categoryId;
        state.events = state.events.map((item) => mapCategoryIds(item, replace));
        state.categories = state.categories.filter((category) => category.id !== id);
        state.notificationsPending = true;
      }),

    async loadDays() {
      return (await read()).days;
    },

    commitDay: (change) =>
      transact((state) => {
        const eventId = change.after?.linkedEventId;
        if (eventId && !state.events.some(({ id, itemType }) => id === eventId && itemType === 'event')) {
          throw new Error(t('data.days.linkUnavailable'));
        }
        state.days = changeMatterDays(state.days, change);
        return state.days;
      }),
  };
};
