import { act, renderHook } from '@testing-library/react';
import type { PropsWithChildren } from 'react';
import { expect, it } from 'vitest';
import { CalendarNavigationProvider, useCalendarNavigation } from '@/items';
import { AppWindow, sizeWindow } from '@/testing/AppWindow';
import { useWideWindow } from './useWideWindow';

const Surroundings = ({ children }: PropsWithChildren) => (
  <AppWindow>
    <CalendarNavigationProvider>{children}</CalendarNavigationProvider>
  </AppWindow>
);

it('the strip starts anew around the selected day when its length changes, or it comes back', () => {
  sizeWindow(1000, 700);
  const { result, rerender } = renderHook(
    (view) => {
      const { stripDays } = useWideWindow({ ...view, fullscreen: false });
      const { stripFirst, setStripFirst } = useCalendarNavigation();
      return { strip: [stripFirst, stripDays], setStripFirst };
    },
    { wrapper: Surroundings, initialProps: { selection: '2027-03-10', listMode: false } },
  );
  act(() => result.current.setStripFirst('2027-03-02'));
  expect(result.current.strip).toEqual(['2027-03-02', 17]);
  rerender({ selection: '2027-03-10', listMode: true });
  expect(result.current.strip).toEqual(['2027-03-07', 7]);

  act(() => sizeWindow(1280, 800));
  rerender({ selection: '2027-03-10', listMode: false });
  rerender({ selection: '2027-03-29', listMode: false });
  rerender({ selection: '2027-03-29', listMode: true });
  expect(result.current.strip).toEqual(['2027-03-26', 7]);
});
