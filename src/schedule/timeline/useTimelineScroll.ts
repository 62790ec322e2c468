import { useFocusEffect } from 'expo-router';
import { type RefObject, useCallback, useEffect, useLayoutEffect, useRef } from 'react';
import type { LayoutChangeEvent, NativeScrollEvent, NativeSyntheticEvent, ScrollView } from 'react-native';
import {
  HOUR_HEIGHT,
  type Holder,
  type LandingPlan,
  landingScroll,
  type ScheduleFocus,
  type ScheduleLanding,
  type ScrollRequest,
  write,
} from '@/items';
import { useSystemReducedMotion } from '@/ui';
import { useStableCallback } from '../useStableCallback';

/** Empty room below the day's end. */
export const END_ROOM = 64;
const CONTENT = 24 * HOUR_HEIGHT + END_ROOM;
const RESTORE_AFTER = 100;

interface TimelineScrollInputs {
  scroller: RefObject<ScrollView | null>;
  /** The offset that all timelines share. */
  scrollY: Holder<number>;
  focus: ScheduleFocus | null;
  landing: ScheduleLanding | null;
  plan: LandingPlan | null;
  scrollRequest: ScrollRequest | null;
}

/** What a landing covers; one without records covers its anchor. */
function landingSpan({ changes, anchor }: ScheduleLanding, plan: LandingPlan): LandingPlan['span'] {
  if (changes) return plan.span;
  if (anchor.allDay) return null;
  return { start: anchor.displayStartMinute, end: anchor.displayStartMinute + anchor.displayDuration };
}

/** Keeps the hour grid's offset over all timelines, and scrolls to what is asked for. */
export function useTimelineScroll(inputs: TimelineScrollInputs) {
  const { scroller, scrollY, focus, landing, plan, scrollRequest } = inputs;
  const reduced = useSystemReducedMotion();
  const viewport = useRef(0);
  // A fresh scroll view tells that it stands at its top, which must not count as scrolled there.
  const restored = useRef(false);

  const scrollTo = useCallback(
    (animated: boolean) => scroller.current?.scrollTo({ y: scrollY.current, animated }),
    [scroller, scrollY],
  );
  useLayoutEffect(() => scrollTo(false), [scrollTo]);

  const focusRequest = focus?.request;
  useFocusEffect(
    // biome-ignore lint/correctness/useExhaustiveDependencies: a new focus has set the offset anew
    useCallback(() => {
      const timer = setTimeout(() => {
        scrollTo(false);
        restored.current = true;
      }, RESTORE_AFTER);
      return () => clearTimeout(timer);
    }, [focusRequest, scrollTo]),
  );

  const lastRequest = useRef<number | null>(null);
  useEffect(() => {
    if (!scrollRequest || scrollRequest.id === lastRequest.current) return;
    lastRequest.current = scrollRequest.id;
    scrollTo(scrollRequest.animated && !reduced);
  }, [scrollRequest, reduced, scrollTo]);

  const landed = useRef<number | null>(null);
  const scrollToLanding = useStableCallback(() => {
    // Until its height is known the grid can't tell what is in view.
    if (!landing || !plan || viewport.current === 0 || landed.current === landing.request) return;
    landed.current = landing.request;
    const { anchor } = landing;
    const offset = landingScroll({
      span: landingSpan(landing, plan),
      anchorMinute: anchor.allDay ? null : anchor.displayStartMinute,
      current: scrollY.current,
      viewport: viewport.current,
      content: CONTENT,
      hourHeight: HOUR_HEIGHT,
    });
    write(scrollY, offset);
    scrollTo(false);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a landing is scrolled to as soon as it has a plan
  useEffect(scrollToLanding, [landing, plan, scrollToLanding]);

  return {
    onLayout: ({ nativeEvent }: LayoutChangeEvent): void => {
      viewport.current = nativeEvent.layout.height;
      scrollToLanding();
    },
    onScroll: ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>): void => {
      if (restored.current) write(scrollY, nativeEvent.contentOffset.y);
    },
  };
}
