import { type RefObject, useEffect, useRef } from 'react';
import type { LayoutChangeEvent, NativeScrollEvent, NativeSyntheticEvent, ScrollView } from 'react-native';

export interface ScrollMetrics {
  y: number;
  viewport: number;
  content: number;
}

interface ScrollInputs {
  contentKey: string;
  scroller: RefObject<ScrollView | null>;
  /** The offset last scrolled to under each key; outlives the body that is drawn. */
  offsets: RefObject<Map<string, number>>;
  preserveScrollPosition: boolean;
  onScrollMetrics?: (metrics: ScrollMetrics) => void;
}

const scrollToStart = (
  scroller: ScrollInputs['scroller'],
  offsets: ScrollInputs['offsets'],
  key: string,
  preserved: boolean,
) => scroller.current?.scrollTo({ y: (preserved && offsets.current.get(key)) || 0, animated: false });

/** Brings new content to its top, or to where it was left, unless the owner manages the position itself. */
export const useSheetScroll = (inputs: ScrollInputs) => {
  const { contentKey, scroller, offsets, preserveScrollPosition, onScrollMetrics } = inputs;
  const metrics = useRef<ScrollMetrics>({ y: 0, viewport: 0, content: 0 });
  const resetPending = useRef(false);
  const isManaged = onScrollMetrics !== undefined;

  const measure = (change: Partial<ScrollMetrics>) => {
    metrics.current = { ...metrics.current, ...change };
    onScrollMetrics?.(metrics.current);
  };

  useEffect(() => {
    if (isManaged) return;
    resetPending.current = true;
    const frame = requestAnimationFrame(() =>
      scrollToStart(scroller, offsets, contentKey, preserveScrollPosition),
    );
    return () => cancelAnimationFrame(frame);
  }, [isManaged, contentKey, preserveScrollPosition, scroller, offsets]);

  return {
    onLayout: (event: LayoutChangeEvent) => measure({ viewport: event.nativeEvent.layout.height }),
    onContentSizeChange(_width: number, height: number) {
      measure({ content: height });
      if (!resetPending.current) return;
      resetPending.current = false;
      scrollToStart(scroller, offsets, contentKey, preserveScrollPosition);
    },
    // Once the user scrolls, content that changes its size may no longer move it away.
    onScrollBeginDrag() {
      resetPending.current = false;
    },
    onScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
      const { contentOffset, layoutMeasurement, contentSize } = nativeEvent;
      measure({ y: contentOffset.y, viewport: layoutMeasurement.height, content: contentSize.height });
      if (preserveScrollPosition && !resetPending.current) offsets.current.set(contentKey, contentOffset.y);
    },
  };
};
