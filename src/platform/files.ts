import { Directory, File, Paths } from 'expo-file-system';

/** Ends when the files can be asked for; the phone's always can. */
export const filesReady = async (): Promise<void> => undefined;

/** The URI of the app's documents folder. */
export const documentsFolder = (): string => Paths.document.uri;

/** Makes a folder and those above it; one that exists stays as it is. */
export const createFolder = (uri: string): void =>
  new Directory(uri).create({ intermediates: true, idempotent: true });

/** Deletes a folder with all that it holds, if it exists. */
export const deleteFolder = async (uri: string): Promise<void> => {
  const folder = new Directory(uri);
  if (folder.exists) folder.delete();
};

/** The names of what lies in a folder; nothing if it does not exist. */
export const fileNames = async (folderUri: string): Promise<string[]> => {
  const folder = new Directory(folderUri);
  return folder.exists ? folder.list().map(({ name }) => name) : [];
};

export const fileExists = (uri: string): boolean => new File(uri).exists;

/** The length in bytes. */
export const fileSize = (uri: string): number => new File(uri).size;

export const readBytes = (uri: string): Promise<Uint8Array<ArrayBuffer>> => new File(uri).bytes();

export const readBase64 = (uri: string): Promise<string> => new File(uri).base64();

/** Writes a file and returns the URI by which it can be read, as copying and moving do. */
export const writeBase64 = async (uri: string, base64: string): Promise<string> => {
  new File(uri).write(base64, { encoding: 'base64' });
  return uri;
};

export const copyFile = async (from: string, to: string): Promise<string> => {
  await new File(from).copy(new File(to));
  return to;
};

export const moveFile = async (from: string, to: string): Promise<string> => {
  await new File(from).move(new File(to));
  return to;
};

/** Deletes a file if it exists. */
export const deleteFile = async (uri: string): Promise<void> => {
  const file = new File(uri);
  if (file.exists) file.delete();
};

/** Begins the names of the app's own sounds and fonts, which the running app still reads. */
const ASSET = 'ExponentAsset-';

/** Deletes what the phone's services have left: recordings, exported pictures, cropped photos. */
export const emptyCacheFolder = async (): Promise<void> => {
  for (const entry of new Directory(Paths.cache).list()) {
    if (entry.name.startsWith(ASSET)) continue;
    try {
      entry.delete();
    } catch {
      // The system tidies up here too, and must not keep the others from going.
    }
  }
};
