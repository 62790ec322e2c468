import type { ShareFontEntry } from '@/data/records/shareFontDownloads';
import { createPublished } from '@/state';

/** What loading a font needs of the phone. */
export interface FontPlatform {
  hasFontFamily(family: string): boolean;
  keptFontSize(name: string): Promise<number | undefined>;
  fetchFont(address: string, name: string): Promise<void>;
  loadKeptFont(name: string, family: string): Promise<void>;
  deleteKeptFont(name: string): Promise<void>;
}

/** Fetches the large faces of share pictures when they are asked for, and remembers which can be drawn with. */
export const createShareFontLoader = (platform: FontPlatform, baseUrl: string) => {
  const loaded = createPublished<ReadonlySet<string>>(new Set());
  const running = new Map<string, Promise<void>>();

  const markShareFontLoaded = (family: string): void => {
    if (!loaded.snapshot().has(family)) loaded.set(new Set([...loaded.snapshot(), family]));
  };

  const load = async ({ family, file, bytes }: ShareFontEntry): Promise<void> => {
    if (!platform.hasFontFamily(family)) {
      if ((await platform.keptFontSize(file)) !== bytes) {
        await platform.fetchFont(baseUrl + file, file);
        if ((await platform.keptFontSize(file)) !== bytes) {
          await platform.deleteKeptFont(file);
          throw new Error('SHARE_FONT_INCOMPLETE');
        }
      }
      try {
        await platform.loadKeptFont(file, family);
      } catch (error) {
        // Damaged though it is whole: the next try fetches it anew.
        await platform.deleteKeptFont(file);
        throw error;
      }
    }
    markShareFontLoaded(family);
  };

  return {
    /** The families that were fetched and can be drawn with. */
    loadedShareFonts: loaded,
    /** Ends once the font can be drawn with; who asks meanwhile waits for the same fetch. */
    ensureShareFont(entry: ShareFontEntry): Promise<void> {
      const known = running.get(entry.family);
      if (known) return known;
      const task = load(entry).finally(() => running.delete(entry.family));
      running.set(entry.family, task);
      return task;
    },
  };
};
