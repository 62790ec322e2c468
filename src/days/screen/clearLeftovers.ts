import { discardStrayPhotos } from '@/data';
import { clearSharedPictures } from '@/platform/pictureExport';

let isDone = false;

/** Once in a run of the app: deletes pictures that the run before shared, or picked and never saved. */
export function clearLeftovers(): void {
  if (isDone) return;
  isDone = true;
  clearSharedPictures();
  discardStrayPhotos().catch(() => undefined); // the next run tries again
}
