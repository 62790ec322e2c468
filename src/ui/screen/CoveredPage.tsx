import { useIsFocused } from 'expo-router';
import { type PropsWithChildren, useEffect, useLayoutEffect } from 'react';
import { keepFocusPlace } from '@/platform/pageFocus';
import { coverLastPress } from '../theme-surface';

/** A page gets the keyboard back where it was, once the page above it has gone. */
export const CoveredPage = ({ children }: PropsWithChildren) => {
  const covered = !useIsFocused();
  useLayoutEffect(() => (covered ? keepFocusPlace() : undefined), [covered]);
  // The second tap on a customer's row must not call them.
  useEffect(coverLastPress, []);
  return children;
};
