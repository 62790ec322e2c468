import { useFocusEffect, useIsFocused, useLocalSearchParams, useNavigation, usePathname } from 'expo-router';
import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { type ScrollView, useWindowDimensions } from 'react-native';
import { addDays, type DateKey, type MatterDay, type Occurrence } from '@/core';
import { useSchedule } from '@/data';
import { type DraftPreview, useCalendarNavigation } from '@/items';
import { feedback } from '@/platform/feedback';
import { usePreferences } from '@/preferences';
import type { AgendaFilter } from '@/wording';
import { useStripCalendar } from '../calendar';
import { centeredDates, revealStripDate } from '../strip/stripArithmetic';
import { useDatePager } from '../strip/useDatePager';
import { useStableCallback } from '../useStableCallback';
import { useSidePanel } from '../wide/useSidePanel';
import { useWideWindow } from '../wide/useWideWindow';
import { landingHighlight } from './landingHighlight';
import { createScrollGestures } from './scrollGestures';
import { useLandingPhases } from './useLandingPhases';
import { useScheduleSheets } from './useScheduleSheets';
import { useScreenClock } from './useScreenClock';
import { useTabReselect } from './useTabReselect';

/** A list of one day is hard to read across a wide window. */
export const LIST_WIDTH = 560;
const PHONE_DAYS = 3;
const WEEK_DAYS = 7;

interface ParameterSetter {
  setParams(parameters: { add: undefined }): void;
}

const keepsFilter = (path: string): boolean => path.startsWith('/schedule') || path.startsWith('/week');

/** What the schedule screen knows and does, whatever its layout. */
export function useScheduleScreen(fullscreen: boolean) {
  const { zone, weekStart, scheduleView, setPreferences } = usePreferences();
  const { events, error } = useSchedule();
  const navigation = useCalendarNavigation();
  const { setSelected, setStripFirst, showInSchedule, scrollToNow, clearDetailRequest } = navigation;
  const clock = useScreenClock();
  const isFocused = useIsFocused();
  const selection = navigation.selected ?? clock.date;
  const listMode = !fullscreen && scheduleView === 'list';
  const wideWindow = useWideWindow({ selection, listMode, fullscreen });
  const { wide, docked, stripDays } = wideWindow;
  const halfStrip = Math.floor(stripDays / 2);
  const todayStripFirst = addDays(clock.date, -halfStrip);

  const sheets = useScheduleSheets(showInSchedule);
  const [draft, setDraft] = useState<DraftPreview | null>(null);
  const panel = useSidePanel();
  const { afterPanelBack } = panel;
  const [filter, setFilter] = useState<AgendaFilter>('all');
  const path = usePathname();
  useEffect(() => {
    if (!keepsFilter(path)) setFilter('all');
  }, [path]);

  const shiftSelection = useStableCallback((days: number) => {
    feedback.tick();
    setSelected((selected) => addDays(selected ?? clock.date, days));
  });

  const { width: windowWidth } = useWindowDimensions();
  const [pageWidth, setPageWidth] = useState(Math.min(windowWidth, LIST_WIDTH));
  const [scrollGestures] = useState(createScrollGestures);
  useEffect(() => scrollGestures.keepAround(selection), [scrollGestures, selection]);
  const pager = useDatePager({
    anchor: selection,
    unitSize: pageWidth,
    maxUnits: 1,
    onShift: shiftSelection,
    nativeScroll: scrollGestures.of(selection),
  });

  const chooseDate = useStableCallback((date: DateKey) => {
    pager.cancel();
    setSelected(date);
  });
  const selectDay = useStableCallback((date: DateKey) => {
    setStripFirst((first) => revealStripDate(first ?? addDays(selection, -halfStrip), date, stripDays));
    chooseDate(date);
  });
  const calendar = useStripCalendar({
    selected: selection,
    today: clock.date,
    weekStart,
    onChoose: chooseDate,
    dimsTabBar: !fullscreen && !docked,
    pinned: docked,
    todayStripFirst,
  });
  const { reset } = calendar;
  useFocusEffect(
    useCallback(() => {
      reset();
      return reset;
    }, [reset]),
  );

  const returnToToday = useStableCallback(() => {
    if (calendar.open) calendar.closeToToday();
    else {
      setStripFirst(todayStripFirst);
      wideWindow.show(clock.date);
      chooseDate(clock.date);
    }
    scrollToNow();
  });
  const setView = useStableCallback((view: 'list' | 'timeline') => {
    feedback.tick();
    setPreferences({ scheduleView: view });
  });
  const openDay = useStableCallback((date: DateKey) => {
    selectDay(date);
    if (fullscreen) sheets.setDaySheet(date);
    else setView('list');
  });

  const { setAdding, setSearching, setDetails, previewDay } = sheets;
  // In a wide window pages may be open in the side panel, and have to be left first.
  const startAdding = useStableCallback(() => afterPanelBack(() => setAdding(true)));
  // Nothing can be saved while the schedule can't be read.
  const add = error === null ? startAdding : undefined;
  const search = useStableCallback(() =>
    afterPanelBack(() => {
      reset();
      setSearching(true);
    }),
  );
  const open = useStableCallback((event: Occurrence) => afterPanelBack(() => setDetails(event)));
  const openMatterDay = useStableCallback((day: MatterDay) => afterPanelBack(() => previewDay(day)));
  const openGroup = useStableCallback((occurrences: readonly Occurrence[]) =>
    afterPanelBack(() => sheets.openGroup(occurrences)),
  );
  // The router itself would clear it from whichever screen has the focus just now.
  const { setParams } = useNavigation<ParameterSetter>();
  const { add: addParameter } = useLocalSearchParams<{ add?: string }>();
  useEffect(() => {
    if (addParameter !== '1') return;
    setParams({ add: undefined });
    setAdding(true);
  }, [addParameter, setParams, setAdding]);

  const list = useRef<ScrollView>(null);
  useTabReselect(() => {
    if (fullscreen) return;
    if (listMode) list.current?.scrollTo({ y: 0, animated: true });
    returnToToday();
  });

  const { setEditor } = sheets;
  const { detailRequest } = navigation;
  useEffect(() => {
    if (!detailRequest || !isFocused) return;
    showInSchedule(detailRequest.event);
    const { event, mode } = detailRequest;
    // A form left open in the side panel asks before it is given up.
    afterPanelBack(() => (mode === 'edit' ? setEditor(event) : setDetails(event)));
    clearDetailRequest();
  }, [detailRequest, isFocused, showInSchedule, clearDetailRequest, setEditor, setDetails, afterPanelBack]);

  useLandingPhases();
  const landing = isFocused || navigation.landing?.phase === 'hold' ? navigation.landing : null;
  const highlight = useMemo(
    () => (listMode ? landingHighlight(landing, events, selection, zone) : null),
    [listMode, landing, events, selection, zone],
  );

  const centred = useMemo(
    () => centeredDates(selection, fullscreen ? WEEK_DAYS : PHONE_DAYS),
    [selection, fullscreen],
  );
  const days = wide && !listMode ? wideWindow.days : centred;

  return {
    clock,
    selection,
    days,
    stripFirst: navigation.stripFirst ?? addDays(selection, -halfStrip),
    listMode,
    wideWindow,
    calendar,
    panel,
    sheets,
    setDraft,
    selectDay,
    returnToToday,
    setView,
    showInSchedule,
    /** Nothing while there is no form to add with. */
    add,
    search,
    /** What the day list is given. */
    list: {
      selection,
      pager,
      pageWidth,
      onPageWidth: setPageWidth,
      scrollGestures,
      onShowTimeline: () => setView('timeline'),
      filter,
      onFilter: setFilter,
      onOpen: open,
      onDay: openMatterDay,
      onAdd: add,
      focus: navigation.focus ?? highlight?.focus,
      highlighted: highlight?.highlighted,
      scrollRef: list,
    },
    /** What the timeline is given, whatever the window. */
    timeline: {
      days,
      selected: selection,
      clock,
      draft,
      scrollY: navigation.scrollY,
      focus: navigation.focus,
      landing,
      scrollRequest: navigation.scrollRequest,
      onShift: shiftSelection,
      onOpen: open,
      onMatterDay: openMatterDay,
      onDay: openDay,
      onReminders: openGroup,
      onOverlap: openGroup,
    },
  };
}

export type ScheduleScreenState = ReturnType<typeof useScheduleScreen>;
