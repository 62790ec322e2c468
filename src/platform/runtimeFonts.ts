import { Directory, File, Paths } from 'expo-file-system';
import { isLoaded, loadAsync } from 'expo-font';
import { shareFontAssets } from './shareFontAssets';

const folder = () => new Directory(Paths.document, 'share-fonts');

const fontFile = (name: string) => new File(folder(), name);

/** Loads the faces that come with the app for share pictures. */
export const loadShareFontAssets = (): Promise<void> => loadAsync(shareFontAssets);

export const hasFontFamily = (family: string): boolean => isLoaded(family);

/** The length in bytes of a font that was fetched before; undefined without one. */
export const keptFontSize = async (name: string): Promise<number | undefined> => {
  const file = fontFile(name);
  return file.exists ? file.size : undefined;
};

/** Fetches a font, in place of what was kept under its name. */
export const fetchFont = async (address: string, name: string): Promise<void> => {
  folder().create({ intermediates: true, idempotent: true });
  await File.downloadFileAsync(address, fontFile(name), { idempotent: true });
};

/** Makes a kept font usable under a family name. */
export const loadKeptFont = (name: string, family: string): Promise<void> =>
  loadAsync({ [family]: fontFile(name).uri });

export const deleteKeptFont = async (name: string): Promise<void> => {
  const file = fontFile(name);
  if (file.exists) file.delete();
};
