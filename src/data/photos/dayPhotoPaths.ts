/** The day-photo folder, directly inside the app's documents folder. */
export const DAY_PHOTO_FOLDER = 'days-backgrounds';

const ownedName = /^[\w-]+\.jpg$/;

/** A day photo in the documents folder of any install on an iPhone; the folder's path changes with each install. */
const installPath =
  /^file:\/\/(?:\/private)?\/var\/mobile\/Containers\/Data\/Application\/[\da-fA-F]{8}(?:-[\da-fA-F]{4}){3}-[\da-fA-F]{12}\/Documents\/days-backgrounds\/([\w-]+\.jpg)$/;

export const photoUri = (folder: string, name: string): string => `${folder.replace(/\/+$/, '')}/${name}`;

/** Whether a uri names a photo that lies directly in the folder, under a name such as the app gives. */
export const isOwnedDayPhoto = (uri: string, folder: string): boolean => {
  const start = photoUri(folder, '');
  return uri.startsWith(start) && ownedName.test(uri.slice(start.length));
};

/** Whether the copy of a picked photo has this name: the time and some letters. Sync names its files otherwise. */
export const isPickedPhoto = (name: string): boolean => /^\d+-[a-z\d]+\.jpg$/.test(name);

/** The file name of a day photo that was stored by its place in an install's own documents folder. */
export const installedPhotoName = (uri: string): string | undefined => installPath.exec(uri)?.[1];
