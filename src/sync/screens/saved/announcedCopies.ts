import { createPublished, type Readable } from '@/state';
import type { RecoverableCopy } from '../../engine/syncView';

const MOST_STORED = 200;

interface KeyValue {
  getItem(key: string): Promise<string | null>;
  setItem(key: string, value: string): Promise<void>;
}

interface AnnouncementState {
  /** Whether it is known what was announced before. */
  isReady: boolean;
  /** How many copies the notice tells of; 0 without one. */
  count: number;
}

export interface Announcements extends Readable<AnnouncementState> {
  load(): Promise<void>;
  /** Announces the copies that were not announced before. */
  announce(copies: readonly Pick<RecoverableCopy, 'entityId' | 'at'>[]): void;
  dismiss(): void;
}

const readIds = (text: string | null): string[] => {
  try {
    const stored: unknown = JSON.parse(text ?? '[]');
    return Array.isArray(stored) ? stored.filter((id) => typeof id === 'string') : [];
  } catch {
    return []; // what was announced is announced once more
  }
};

/** Tells a user once of each copy that the sync kept for them; a notice stands until it is closed. */
export function createAnnouncements(userId: string, { getItem, setItem }: KeyValue): Announcements {
  const key = `wrenfold:sync-notices:v1:${userId}`;
  const published = createPublished<AnnouncementState>({ isReady: false, count: 0 });
  const announced = new Set<string>();
  return {
    snapshot: published.snapshot,
    subscribe: published.subscribe,

    async load() {
      const stored = await getItem(key).catch(() => null); // as if nothing was announced
      for (const id of readIds(stored)) announced.add(id);
      published.set({ isReady: true, count: 0 });
    },

    announce(copies) {
      const { isReady, count } = published.snapshot();
      const fresh = copies.map(({ entityId, at }) => `${entityId}:${at}`).filter((id) => !announced.has(id));
      if (!isReady || fresh.length === 0) return;
      for (const id of fresh) announced.add(id);
      // Unwritten, they are announced again after the next start.
      setItem(key, JSON.stringify([...announced].slice(-MOST_STORED))).catch(() => undefined);
      published.set({ isReady, count: count + fresh.length });
    },

    dismiss: () => published.set({ ...published.snapshot(), count: 0 }),
  };
}
