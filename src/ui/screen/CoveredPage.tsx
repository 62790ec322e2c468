import { useIsFocused } from 'expo-router';
import { type PropsWithChildren, useLayoutEffect } from 'react';
import { keepFocusPlace } from '@/platform/pageFocus';

/** A page gets the keyboard back where it was, once the page above it has gone. */
export const CoveredPage = ({ children }: PropsWithChildren) => {
  const covered = !useIsFocused();
  useLayoutEffect(() => (covered ? keepFocusPlace() : undefined), [covered]);
  return children;
};
