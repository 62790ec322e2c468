import { localRepository } from '../repository/localRepository';
import { asidePhotoReferences } from '../state/setAside';
import { discardStrayCopies } from './dayPhotos';

/** Deletes photos that were picked and never saved, because the app was ended meanwhile. */
export async function discardStrayPhotos(): Promise<void> {
  const { days, media, import: pending, unreadable } = await localRepository.read();
  await discardStrayCopies([
    ...days.flatMap(({ photoUri }) => photoUri ?? []),
    ...[...media, ...(pending?.files ?? [])].map(({ uri }) => uri),
    ...asidePhotoReferences(unreadable).uris,
  ]);
}
