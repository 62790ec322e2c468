import { act, renderHook } from '@testing-library/react';
import type { PropsWithChildren } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { addDays } from '@/core';
import { CalendarNavigationProvider, useCalendarNavigation } from '@/items';
import { AppWindow } from '@/testing/AppWindow';
import { useScreenClock } from './useScreenClock';

const HOUR = 3_600_000;

const wrapper = ({ children }: PropsWithChildren) => (
  <AppWindow>
    <CalendarNavigationProvider>{children}</CalendarNavigationProvider>
  </AppWindow>
);

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

it('a selection on today follows midnight, one on another day stays', () => {
  const { result } = renderHook(() => ({ clock: useScreenClock(), navigation: useCalendarNavigation() }), {
    wrapper,
  });
  const first = result.current.clock.date;
  expect(result.current.navigation.selected).toBe(first);
  act(() => vi.advanceTimersByTime(24 * HOUR));
  expect(result.current.navigation.selected).toBe(addDays(first, 1));
  act(() => result.current.navigation.setSelected(addDays(first, 5)));
  act(() => vi.advanceTimersByTime(24 * HOUR));
  expect(result.current.clock.date).toBe(addDays(first, 2));
  expect(result.current.navigation.selected).toBe(addDays(first, 5));
});
