import { File } from 'expo-file-system';

/** Deletes a file that a device service made on its way; one that is gone already is fine. */
export const discardTemporaryFile = (uri: string): void => {
  const file = new File(uri);
  if (file.exists) file.delete();
};
