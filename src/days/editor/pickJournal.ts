import { createQueue } from '@/state';

const KEY = 'wrenfold:days-picked:v1';

interface KeyValue {
  getItem(key: string): Promise<string | null>;
  setItem(key: string, value: string): Promise<void>;
  removeItem(key: string): Promise<void>;
}

const readUris = (stored: string | null): string[] => {
  try {
    const value: unknown = JSON.parse(stored ?? '[]');
    return Array.isArray(value) ? value.filter((uri) => typeof uri === 'string') : [];
  } catch {
    return []; // at worst a photo stays
  }
};

/**
 * Remembers the photos that were picked and not saved yet: if the app is ended meanwhile, the next run deletes
 * their files.
 */
export const createPickJournal = ({ getItem, setItem, removeItem }: KeyValue) => {
  const queue = createQueue();
  const ownPicks = new Set<string>();

  const change = (edit: (uris: string[]) => string[] | Promise<string[]>): Promise<void> =>
    queue.run(async () => {
      const uris = await edit(readUris(await getItem(KEY)));
      await (uris.length > 0 ? setItem(KEY, JSON.stringify(uris)) : removeItem(KEY));
    });

  return {
    add(uri: string): Promise<void> {
      ownPicks.add(uri);
      return change((uris) => [...uris, uri]);
    },
    remove: (uri: string): Promise<void> => change((uris) => uris.filter((other) => other !== uri)),
    /** Deletes what an earlier run left behind, but for the photos in use. */
    sweep: (isUsed: (uri: string) => boolean, discard: (uri: string) => unknown): Promise<void> =>
      change(async (uris) => {
        for (const uri of uris) if (!ownPicks.has(uri) && !isUsed(uri)) await discard(uri);
        return uris.filter((uri) => ownPicks.has(uri));
      }),
  };
};

export type PickJournal = ReturnType<typeof createPickJournal>;
