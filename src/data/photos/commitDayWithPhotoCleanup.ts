import type { DayChange, MatterDay } from '@/core';

/** Commits a day change, then cleans up the photo that it dropped, unless another day shows it. */
export const commitDayWithPhotoCleanup = async (
  change: DayChange,
  commit: (change: DayChange) => Promise<MatterDay[]>,
  cleanUp: (photoUri: string) => Promise<void>,
): Promise<MatterDay[]> => {
  const days = await commit(change);
  const dropped = change.before?.photoUri;
  if (dropped && dropped !== change.after?.photoUri && !days.some(({ photoUri }) => photoUri === dropped)) {
    try {
      await cleanUp(dropped);
    } catch {
      // The change is stored; a file left behind harms nothing.
    }
  }
  return days;
};
