import { createContext, type PropsWithChildren, useContext, useMemo, useRef, useState } from 'react';
import { type SharedValue, useSharedValue } from 'react-native-reanimated';
import { type Occurrence, type ScheduleItem, zonedClock } from '@/core';
import { usePreferences } from '@/preferences';
import { useStore } from '@/state';
import {
  createNavigationStore,
  type Holder,
  type NavigationState,
  type NavigationStore,
} from './navigationStore';

const FIRST_CELL_WIDTH = 50;

type Operations = Omit<
  NavigationStore,
  'snapshot' | 'subscribe' | 'recordLanding' | 'showLanding' | 'scrollToNow'
>;

/** The one record through which any screen steers the schedule views. */
export interface CalendarNavigation extends NavigationState, Operations {
  /** The width of one date cell of the week strip. */
  dateCellWidth: Holder<number>;
  /** Lands the changes between two whole schedules. */
  recordLanding(before: readonly ScheduleItem[], after: readonly ScheduleItem[]): void;
  /** Lands occurrences of which no earlier state is known. */
  showLanding(occurrences: readonly Occurrence[]): void;
  scrollToNow(): void;
  /** The opacity of the scrim over the tab bar while the strip calendar is pulled open. */
  tabScrim: SharedValue<number>;
  /** Held by the strip calendar while it dims the tab bar. */
  closeCalendar: Holder<(() => void) | null>;
  /** The opacity of the scrim over the tab bar while the side panel is open over the content. */
  panelScrim: SharedValue<number>;
  /** Held by the side panel while it is open over the content. */
  closePanel: Holder<(() => void) | null>;
}

const NavigationContext = createContext<CalendarNavigation | null>(null);

export const CalendarNavigationProvider = ({ children }: PropsWithChildren) => {
  const { zone } = usePreferences();
  const [store] = useState(() => createNavigationStore(zonedClock(Date.now(), zone)));
  const state = useStore(store);
  const tabScrim = useSharedValue(0);
  const panelScrim = useSharedValue(0);
  const dateCellWidth = useRef(FIRST_CELL_WIDTH);
  const closeCalendar = useRef<(() => void) | null>(null);
  const closePanel = useRef<(() => void) | null>(null);

  const operations = useMemo(() => {
    const { snapshot: _, subscribe: __, ...others } = store;
    const now = () => zonedClock(Date.now(), zone);
    return {
      ...others,
      recordLanding: (before: readonly ScheduleItem[], after: readonly ScheduleItem[]) =>
        store.recordLanding(before, after, now(), zone),
      showLanding: (occurrences: readonly Occurrence[]) => store.showLanding(occurrences, now()),
      scrollToNow: () => store.scrollToNow(now()),
    };
  }, [store, zone]);

  const navigation = useMemo<CalendarNavigation>(
    () => ({ ...state, ...operations, tabScrim, panelScrim, dateCellWidth, closeCalendar, closePanel }),
    [state, operations, tabScrim, panelScrim],
  );
  return <NavigationContext value={navigation}>{children}</NavigationContext>;
};

export const useCalendarNavigation = (): CalendarNavigation => {
  const navigation = useContext(NavigationContext);
  if (!navigation) throw new Error('CalendarNavigationProvider missing');
  return navigation;
};
