import { act, renderHook, waitFor } from '@testing-library/react';
import type { PropsWithChildren } from 'react';
import { expect, it, vi } from 'vitest';
import { CalendarNavigationProvider, useCalendarNavigation } from '@/items';
import { AppWindow } from '@/testing/AppWindow';
import { lyingStrip } from '../strip/stripGeometry';
import { useStripCalendar } from './useStripCalendar';

const Screen = ({ children }: PropsWithChildren) => (
  <AppWindow>
    <CalendarNavigationProvider>{children}</CalendarNavigationProvider>
  </AppWindow>
);

it('a drag moves the card to one of its ends, but not once the screen has been left', async () => {
  const { result } = renderHook(
    () => ({
      navigation: useCalendarNavigation(),
      calendar: useStripCalendar({
        selected: '2026-01-05',
        today: '2026-01-05',
        weekStart: 1,
        onChoose: vi.fn(),
        dimsTabBar: true,
      }),
    }),
    { wrapper: Screen },
  );
  act(() => result.current.calendar.setGeometry(lyingStrip({ viewportWidth: 390, count: 7 })));
  const pull = (distance: number): void => {
    result.current.calendar.drag.begin();
    result.current.calendar.drag.update(distance);
  };
  const expectOpen = (open: boolean) =>
    waitFor(() =>
      expect(result.current).toMatchObject({ calendar: { open }, navigation: { calendarOpen: open } }),
    );

  pull(200);
  result.current.calendar.drag.end(0);
  await expectOpen(true);
  pull(-200);
  result.current.calendar.drag.end(0);
  await expectOpen(false);
  pull(200);
  act(() => result.current.calendar.letGo());
  await expectOpen(true);

  pull(0);
  act(() => result.current.calendar.reset());
  result.current.calendar.drag.update(250);
  result.current.calendar.drag.end(2000);
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(result.current.calendar.progress.get()).toBe(0);
});
