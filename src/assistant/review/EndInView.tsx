import { type RefObject, useEffect, useRef } from 'react';
import type { ScrollView } from 'react-native';

interface EndInViewProps {
  scroller: RefObject<ScrollView | null>;
  /** What the end of the sheet says: whenever it is something new, the sheet scrolls there. */
  news: string | number;
}

/** Stands in a sheet that ends with its errors, while the button that leads to them stays below it. */
export const EndInView = ({ scroller, news }: EndInViewProps) => {
  const seen = useRef(news);
  useEffect(() => {
    if (news && news !== seen.current) scroller.current?.scrollToEnd();
    seen.current = news;
  }, [scroller, news]);
  return null;
};
