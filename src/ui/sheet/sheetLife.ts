import { createPublished } from '@/state';
import { type ClosingSheets, closingSheets } from './closingSheets';
import { type ExitSurface, exitStep } from './exitStep';

const NATIVE_DISMISSAL_MS = 1000;

export interface SheetState {
  /** Let onto the screen, and not gone from it yet. */
  shown: boolean;
  /** Hidden, but the platform has yet to report its window gone. */
  awaitsDismissal: boolean;
  /** How many sheets opened from this one are on screen. */
  childrenOnScreen: number;
}

interface Wish {
  open: boolean;
  surface: ExitSurface;
  /** It lies in no other sheet's window, so the next such sheet waits until it has gone. */
  topLevel: boolean;
  onFinished: () => void;
}

/** What becomes of one sheet between its owner's wish to show it and the moment it has left. */
export const createSheetLife = (closing: ClosingSheets = closingSheets, platform = 'android') => {
  const id = Symbol('sheet');
  const state = createPublished<SheetState>({ shown: false, awaitsDismissal: false, childrenOnScreen: 0 });
  const children = new Set<symbol>();
  let wish: Wish = { open: false, surface: 'inline', topLevel: false, onFinished: () => undefined };
  let exitPending = false;
  let dismissalTimer: ReturnType<typeof setTimeout> | undefined;

  const change = (part: Partial<SheetState>) => state.set({ ...state.snapshot(), ...part });

  const finish = () => {
    clearTimeout(dismissalTimer);
    change({ shown: false, awaitsDismissal: false });
    closing.leave(id);
    wish.onFinished();
  };

  /** The platform reports that the hidden window has gone. */
  const dismissed = () => {
    if (state.snapshot().awaitsDismissal && !wish.open) finish();
  };

  /** The way out has ended: it finishes unless something keeps it. */
  const exit = () => {
    if (!state.snapshot().shown) return;
    const { open, surface } = wish;
    switch (exitStep({ open, surface, platform, childrenOnScreen: children.size })) {
      case 'stay':
        return;
      case 'wait-for-children':
        exitPending = true;
        return;
      case 'hide-then-wait-native':
        change({ shown: false, awaitsDismissal: true });
        dismissalTimer = setTimeout(dismissed, NATIVE_DISMISSAL_MS);
        return;
      case 'finish':
        finish();
    }
  };

  const show = () => {
    clearTimeout(dismissalTimer);
    change({ shown: true, awaitsDismissal: false });
  };

  return {
    id,
    subscribe: state.subscribe,
    snapshot: state.snapshot,
    exit,
    dismissed,

    /** Takes the owner's latest wish. A sheet that starts to close is known to all before any other opens. */
    follow(next: Wish): void {
      wish = next;
      if (next.open) {
        exitPending = false;
        if (state.snapshot().shown) closing.leave(id);
      } else if (state.snapshot().shown && next.topLevel && next.surface !== 'inline') {
        closing.join(id);
      }
    },

    /** Comes onto the screen, at once or when no other sheet is closing any more; returns how to give up. */
    come(waitsItsTurn: boolean): () => void {
      if (!waitsItsTurn || !closing.holdsOther(id)) {
        show();
        return () => undefined;
      }
      const stop = closing.subscribe(() => {
        if (closing.holdsOther(id)) return;
        stop();
        show();
      });
      return stop;
    },

    /** A sheet opened from this one came onto the screen or left it. */
    reportChild(child: symbol, onScreen: boolean): void {
      if (children.has(child) === onScreen) return;
      if (onScreen) children.add(child);
      else children.delete(child);
      change({ childrenOnScreen: children.size });
      if (!exitPending || children.size > 0) return;
      exitPending = false;
      exit();
    },

    /** Its owner has taken it away: no other sheet may wait for it. */
    end(): void {
      clearTimeout(dismissalTimer);
      exitPending = false;
      wish = { ...wish, onFinished: () => undefined };
      closing.leave(id);
    },
  };
};

export type SheetLife = ReturnType<typeof createSheetLife>;
