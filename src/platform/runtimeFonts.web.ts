import { Asset } from 'expo-asset';
import { shareFontAssets } from './shareFontAssets';

const SHELF = 'share-fonts';

const loaded = new Set<string>();

/** The browser's own loader gives up after some seconds, which is short for a large font on a slow line. */
async function loadFont(family: string, address: string): Promise<void> {
  if (loaded.has(family)) return;
  const style = document.createElement('style');
  style.textContent = `@font-face{font-family:"${family}";src:url("${address}")}`;
  document.head.append(style);
  try {
    await document.fonts.load(`16px "${family}"`);
    loaded.add(family);
  } catch (error) {
    style.remove();
    throw error;
  }
}

export const loadShareFontAssets = async (): Promise<void> => {
  const fonts = Object.entries(shareFontAssets);
  await Promise.all(fonts.map(([family, asset]) => loadFont(family, Asset.fromModule(asset).uri)));
};

export const hasFontFamily = (family: string): boolean => loaded.has(family);

const keptFont = async (name: string): Promise<Blob | undefined> => {
  const shelf = await caches.open(SHELF);
  return (await shelf.match(`/${SHELF}/${name}`))?.blob();
};

export const keptFontSize = async (name: string): Promise<number | undefined> => (await keptFont(name))?.size;

export const fetchFont = async (address: string, name: string): Promise<void> => {
  const answer = await fetch(address);
  if (!answer.ok) throw new Error(`${answer.status}`);
  // Read whole first: half a font must not be kept.
  const font = await answer.blob();
  const shelf = await caches.open(SHELF);
  await shelf.put(`/${SHELF}/${name}`, new Response(font));
};

export const loadKeptFont = async (name: string, family: string): Promise<void> => {
  const font = await keptFont(name);
  if (!font) throw new Error(`No font ${name}`);
  await loadFont(family, URL.createObjectURL(font));
};

export const deleteKeptFont = async (name: string): Promise<void> => {
  const shelf = await caches.open(SHELF);
  await shelf.delete(`/${SHELF}/${name}`);
};
