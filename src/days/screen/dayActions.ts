import type { DayChange, DayUnit, MatterDay } from '@/core';
import { t } from '@/i18n';
import { createPublished, createQueue } from '@/state';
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

/** What the lists and pages do with a day, one pin, deletion or confirmed archiving at a time. */
export const createDayActions = (haptics: Haptics) => {
  const state = createPublished<DayActionsState>({ busy: false, message: '', deleteError: '' });
  const set = (fields: Partial<DayActionsState>): void => state.set({ ...state.snapshot(), ...fields });

  const writes = createQueue();
  let written: MatterDay | null = null;

  /** Changes some fields of a day, or deletes it. */
  const write = (change: Change, day: MatterDay, fields: Partial<MatterDay> | null): Promise<void> =>
    writes.run(async () => {
      // The second of two quick presses comes before the first one's change is drawn.
      const before = written?.id === day.id && written.revision > day.revision ? written : day;
      const after = fields && { ...before, ...fields, revision: before.revision + 1 };
      // Should it be refused, as something else has replaced the day, the next press goes by what is drawn.
      written = null;
      await change({ before, after });
      written = after;
    });

  /** Whether the change was stored; the page tells why not. */
  const save = async (
    change: Change,
    day: MatterDay,
    fields: Partial<MatterDay>,
    failure: string,
  ): Promise<boolean> => {
    try {
      await write(change, day, fields);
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
    save(change, day, { archived: !day.archived }, t('days.error.archive'));

  return {
    snapshot: state.snapshot,
    subscribe: state.subscribe,
    tell: (message: string): void => set({ message }),
    forgetDeleteError: (): void => set({ deleteError: '' }),

    pin: (day: MatterDay, change: Change): Promise<boolean> =>
      alone(() => {
        set({ message: '' });
        return save(change, day, { pinned: !day.pinned }, t('days.error.save'));
      }),

    archive,
    confirmArchive: (day: MatterDay, change: Change): Promise<boolean> => alone(() => archive(day, change)),

    setUnit: (day: MatterDay, unit: DayUnit, change: Change): Promise<boolean> =>
      save(change, day, { unit }, t('days.error.unit')),

    remove: (day: MatterDay, change: Change): Promise<boolean> =>
      alone(async () => {
        set({ deleteError: '' });
        try {
          await write(change, day, null);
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
