import { useState } from 'react';
import type { ScrollMetrics } from '@/ui';

const STEP = 20;

/** How many entries of a long list to draw: more whenever the user comes near the end of those drawn. */
export function useGrowingCount(total: number) {
  const [count, setCount] = useState(STEP);
  const onScrollMetrics = ({ y, viewport, content }: ScrollMetrics) => {
    if (count < total && viewport > 0 && y + 2 * viewport > content) setCount(count + STEP);
  };
  return { count, onScrollMetrics };
}
