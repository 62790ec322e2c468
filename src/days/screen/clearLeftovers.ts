import type { MatterDay } from '@/core';
import { discardDayPhoto } from '@/data';
import { clearSharedPictures } from '@/platform/pictureExport';
import { pickJournal } from '../editor/photoServices';

let isDone = false;

/** Once in a run of the app: deletes pictures that the run before shared, or picked and never saved. */
export function clearLeftovers(days: readonly MatterDay[]): void {
  if (isDone) return;
  isDone = true;
  clearSharedPictures();
  const used = new Set(days.map(({ photoUri }) => photoUri));
  pickJournal.sweep((uri) => used.has(uri), discardDayPhoto).catch(() => undefined); // the next run tries again
}
