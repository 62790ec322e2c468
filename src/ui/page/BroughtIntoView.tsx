import { createContext, type PropsWithChildren, type RefObject, useContext, useEffect, useRef } from 'react';
import { type ScrollView, View } from 'react-native';
import { useSystemReducedMotion } from '../motion';

/** What stays in sight above, such as the button that was pressed. */
const ROOM_ABOVE = 96;

interface Scrolling {
  scroller: RefObject<ScrollView | null>;
  /** All that it scrolls. */
  content: RefObject<View | null>;
}

/** The scroll view around; none where nothing scrolls. */
export const ScrollingContext = createContext<Scrolling | null>(null);

/** A part that opens below the button that asked for it, and scrolls into sight. */
export const BroughtIntoView = ({ children }: PropsWithChildren) => {
  const part = useRef<View>(null);
  const scrolling = useContext(ScrollingContext);
  const reduced = useSystemReducedMotion();
  // biome-ignore lint/correctness/useExhaustiveDependencies: only as it comes; later the user scrolls
  useEffect(() => {
    const content = scrolling?.content.current;
    if (!content) return;
    part.current?.measureLayout(content, (_x, y) =>
      scrolling.scroller.current?.scrollTo({ y: y - ROOM_ABOVE, animated: !reduced }),
    );
  }, []);
  return (
    <View ref={part} collapsable={false}>
      {children}
    </View>
  );
};
