import type { ClockReading, DateKey, Occurrence, ScheduleItem } from '@/core';
import { createPublished } from '@/state';
import { HOUR_HEIGHT, minuteOffset } from '../hourGrid';
import { compareShownDays } from '../landing/compareShownDays';
import { landingAnchor } from '../landing/landingAnchor';
import {
  type LandingChanges,
  landingBefore,
  landingChanges,
  mergeLandingChanges,
} from '../landing/landingChanges';
import { scheduleFocusOffset } from './occurrenceLookup';

export interface DetailRequest {
  event: Occurrence;
  mode: 'details' | 'edit';
  request: number;
}

/** The occurrence to show with a ring. */
export interface ScheduleFocus {
  event: Occurrence;
  request: number;
}

export interface ScrollRequest {
  id: number;
  animated: boolean;
}

/** Changed items on their way into the schedule: held until the schedule shows, then played. */
export interface ScheduleLanding {
  request: number;
  phase: 'hold' | 'play';
  /** Null when the occurrences are only shown again. */
  changes: LandingChanges | null;
  occurrences: readonly Occurrence[];
  /** Its day is selected and announced. */
  anchor: Occurrence;
  count: number;
}

export interface NavigationState {
  detailRequest: DetailRequest | null;
  /** Null until a day is chosen: the schedule then shows today. */
  selected: DateKey | null;
  stripFirst: DateKey | null;
  focus: ScheduleFocus | null;
  landing: ScheduleLanding | null;
  scrollRequest: ScrollRequest | null;
  calendarOpen: boolean;
  calendarPinned: boolean;
  panelOpen: boolean;
}

/** A value, or a function of the current one. */
export type Update<T> = T | ((current: T) => T);
type DateUpdate = Update<DateKey | null>;

/** A slot that anyone may read or write; nobody is told. */
export interface Holder<T> {
  current: T;
}

export const write = <T>(holder: Holder<T>, value: T): void => {
  holder.current = value;
};

/** The views draw weeks of days after the shown ones, and the calendar ends with the year 9999. */
const LAST_SHOWN = '9999-10-31';

const shownDate = (date: DateKey): DateKey => (date > LAST_SHOWN ? LAST_SHOWN : date);

function updated(update: DateUpdate, current: DateKey | null): DateKey | null {
  const date = typeof update === 'function' ? update(current) : update;
  return date && shownDate(date);
}

const nothing: NavigationState = {
  detailRequest: null,
  selected: null,
  stripFirst: null,
  focus: null,
  landing: null,
  scrollRequest: null,
  calendarOpen: false,
  calendarPinned: false,
  panelOpen: false,
};

const isShallowEqual = (current: NavigationState, next: NavigationState): boolean => {
  const now = new Map<string, unknown>(Object.entries(current));
  return Object.entries(next).every(([name, value]) => now.get(name) === value);
};

/** The state through which every screen steers the schedule views. */
export const createNavigationStore = (now: ClockReading) => {
  const state = createPublished(nothing);
  const scrollY: Holder<number> = { current: minuteOffset(now.minute, HOUR_HEIGHT) };
  // Focus and landing draw from one counter, so that neither takes the other's number for its own.
  let requests = 0;

  const publish = (change: Partial<NavigationState>): void => {
    const current = state.snapshot();
    const next = { ...current, ...change };
    // Screens tell the same again and again, and every screen follows this state.
    if (!isShallowEqual(current, next)) state.set(next);
  };

  const requestDetails = (event: Occurrence, mode: DetailRequest['mode']): void =>
    publish({ detailRequest: { event, mode, request: (state.snapshot().detailRequest?.request ?? 0) + 1 } });

  const land = (landing: Pick<ScheduleLanding, 'changes' | 'occurrences' | 'anchor' | 'count'>): void =>
    publish({
      focus: null,
      selected: shownDate(landing.anchor.displayDate),
      landing: { ...landing, request: ++requests, phase: 'hold' },
    });

  return {
    snapshot: state.snapshot,
    subscribe: state.subscribe,
    scrollY,

    openDetails: (event: Occurrence): void => requestDetails(event, 'details'),
    openEditor: (event: Occurrence): void => requestDetails(event, 'edit'),
    clearDetailRequest: (): void => publish({ detailRequest: null }),

    setSelected: (update: DateUpdate): void =>
      publish({ selected: updated(update, state.snapshot().selected) }),
    setStripFirst: (update: DateUpdate): void =>
      publish({ stripFirst: updated(update, state.snapshot().stripFirst) }),
    setCalendarOpen: (calendarOpen: boolean): void => publish({ calendarOpen }),
    setCalendarPinned: (calendarPinned: boolean): void => publish({ calendarPinned }),
    setPanelOpen: (panelOpen: boolean): void => publish({ panelOpen }),

    showInSchedule(event: Occurrence): void {
      scrollY.current = scheduleFocusOffset(event, HOUR_HEIGHT);
      publish({
        selected: shownDate(event.displayDate),
        landing: null,
        focus: { event, request: ++requests },
      });
    },
    clearFocus(request: number): void {
      if (state.snapshot().focus?.request === request) publish({ focus: null });
    },

    /** Lands what a change did to the schedule; merged into changes that still wait to be shown. */
    recordLanding(
      before: readonly ScheduleItem[],
      after: readonly ScheduleItem[],
      { date: today }: ClockReading,
      zone: string,
    ): void {
      const { landing } = state.snapshot();
      const held = landing?.phase === 'hold' ? landing : null;
      const changes = mergeLandingChanges(held?.changes ?? null, landingChanges(before, after));
      const anchor =
        changes.size > 0
          ? landingAnchor(landingBefore(after, changes).events, after, changes, today, zone)
          : null;
      if (anchor) land({ changes, occurrences: [], anchor: anchor.occurrence, count: anchor.count });
      else if (held) publish({ landing: null });
    },
    /** Lands occurrences of which no earlier state is known. */
    showLanding(occurrences: readonly Occurrence[], { date: today }: ClockReading): void {
      const sorted = [...occurrences].sort(compareShownDays);
      const anchor = sorted.find(({ displayDate }) => displayDate >= today) ?? sorted.at(-1);
      if (!anchor) return;
      scrollY.current = scheduleFocusOffset(anchor, HOUR_HEIGHT);
      land({ changes: null, occurrences, anchor, count: occurrences.length });
    },
    playLanding(request: number): void {
      const { landing } = state.snapshot();
      if (landing?.request === request && landing.phase === 'hold') {
        publish({ landing: { ...landing, phase: 'play' } });
      }
    },
    clearLanding(request?: number): void {
      const { landing } = state.snapshot();
      if (landing && (request === undefined || landing.request === request)) publish({ landing: null });
    },

    scrollToNow({ minute }: ClockReading): void {
      scrollY.current = minuteOffset(minute, HOUR_HEIGHT);
      publish({ scrollRequest: { id: (state.snapshot().scrollRequest?.id ?? 0) + 1, animated: true } });
    },
  };
};

export type NavigationStore = ReturnType<typeof createNavigationStore>;
