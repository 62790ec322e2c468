import { createPublished, type Readable } from '@/state';
import type { SyncStatus } from '../../engine/syncView';

/** A shorter sync is none of the user's business. */
const NOTICEABLE_MS = 600;
const CHECK_MARK_MS = 1750;

export interface IndicatorTiming extends Readable<boolean> {
  follow(status: SyncStatus): void;
  stop(): void;
}

/** Decides when the indicator is on screen: for a long sync, its good end, and whatever needs the user. */
export function createIndicatorTiming(): IndicatorTiming {
  const shown = createPublished(false);
  let hasShownSync = false;
  let timer: ReturnType<typeof setTimeout> | undefined;

  const later = (ms: number, show: boolean): void => {
    timer = setTimeout(() => {
      hasShownSync = show;
      shown.set(show);
    }, ms);
  };
  return {
    snapshot: shown.snapshot,
    subscribe: shown.subscribe,
    follow(status) {
      clearTimeout(timer);
      if (status === 'syncing') {
        later(NOTICEABLE_MS, true);
        return;
      }
      const hasEnded = status === 'synced' && hasShownSync;
      hasShownSync = false;
      shown.set(hasEnded || (status !== 'synced' && status !== 'local-only'));
      if (hasEnded) later(CHECK_MARK_MS, false);
    },
    stop: () => clearTimeout(timer),
  };
}
