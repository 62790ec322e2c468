import type { DayChange, DayUnit, MatterDay } from '@/core';
import { t } from '@/i18n';
import { createPublished } from '@/state';
import { failureText } from '@/wording';

type Change = (change: DayChange) => Promise<void>;

interface Haptics {
  success(): void;
  error(): void;
}

export interface DayActionsState {
  /** A pin, a deletion or a confirmed archiving runs. */
  busy: boolean;
  /** Why the last change of the page failed. */
  message: string;
  deleteError: string;
}

/** The stored day as it is after a change of some fields. */
const changed = (day: MatterDay, fields: Partial<MatterDay>): DayChange => ({
  before: day,
  after: { ...day, ...fields, revision: day.revision + 1 },
});

/** What the lists and pages do with a day, one pin, deletion or confirmed archiving at a time. */
export const createDayActions = (haptics: Haptics) => {
  const state = createPublished<DayActionsState>({ busy: false, message: '', deleteError: '' });
  const set = (fields: Partial<DayActionsState>): void => state.set({ ...state.snapshot(), ...fields });

  /** Whether the change was stored; the page tells why not. */
  const save = async (change: Change, what: DayChange, failure: string): Promise<boolean> => {
    try {
      await change(what);
      return true;
    } catch (error) {
      set({ message: failureText(error, failure) });
      return false;
    }
  };

  /** Does nothing while another one runs. */
  const alone = async (act: () => Promise<boolean>): Promise<boolean> => {
    if (state.snapshot().busy) return false;
    set({ busy: true });
    try {
      return await act();
    } finally {
      set({ busy: false });
    }
  };

  const archive = (day: MatterDay, change: Change): Promise<boolean> =>
    save(change, changed(day, { archived: !day.archived }), t('days.error.archive'));

  return {
    snapshot: state.snapshot,
    subscribe: state.subscribe,
    tell: (message: string): void => set({ message }),
    forgetDeleteError: (): void => set({ deleteError: '' }),

    pin: (day: MatterDay, change: Change): Promise<boolean> =>
      alone(() => {
        set({ message: '' });
        return save(change, changed(day, { pinned: !day.pinned }), t('days.error.save'));
      }),

    archive,
    confirmArchive: (day: MatterDay, change: Change): Promise<boolean> => alone(() => archive(day, change)),

    setUnit: (day: MatterDay, unit: DayUnit, change: Change): Promise<boolean> =>
      save(change, changed(day, { unit }), t('days.error.unit')),

    remove: (day: MatterDay, change: Change): Promise<boolean> =>
      alone(async () => {
        set({ deleteError: '' });
        try {
          await change({ before: day, after: null });
          haptics.success();
          return true;
        } catch {
          haptics.error();
          set({ deleteError: t('days.error.delete') });
          return false;
        }
      }),
  };
};

export type DayActions = ReturnType<typeof createDayActions>;
