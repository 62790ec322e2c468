/*
 * Mounts the real providers over a test repository and checks that stored data reach a component,
 * that its change comes back to it, and that each hook throws without its provider. `Titles`
 * stands for a screen: it joins all titles into one button, whose click adds an event.
 */
import { act, render, renderHook, screen, waitFor } from '@testing-library/react';
import { StrictMode } from 'react';
import { expect, it, vi } from 'vitest';
import { day, event } from '@/core/testItems';
import { PreferencesProvider } from '@/preferences';
import { CategoryProvider, useCategories } from './CategoryProvider';
import { DaysProvider, useDays } from './DaysProvider';
import { ScheduleProvider, useSchedule } from './ScheduleProvider';

// Vitest moves this call above the imports, so the factory has to import the test repository
// itself.
vi.mock('../repository/localRepository', async () => {
  const { testRepository } = await import('./testRepository');
  return { localRepository: testRepository({ days: [day()] }).repository };
});

const Titles = () => {
  const { categories } = useCategories();
  const { events, setEvents } = useSchedule();
  const { days } = useDays();
  // Categories come first, then events, then days; the expected text below relies on this order.
  const titles = [...categories.map(({ name }) => name), ...[...events, ...days].map(({ title }) => title)];
  const add = () => void setEvents((items) => [...items, event({ title: '新日程' })]);
  return (
    <button type="button" onClick={add}>
      {titles.join('、')}
    </button>
  );
};

it('shows the screens what is stored, and what they change', async () => {
  // StrictMode sets effects up twice in development, so what the providers start must survive
  // being stopped once.
  render(
    <StrictMode>
      <PreferencesProvider>
        <CategoryProvider>
          <ScheduleProvider>
            <DaysProvider>
              <Titles />
            </DaysProvider>
          </ScheduleProvider>
        </CategoryProvider>
      </PreferencesProvider>
    </StrictMode>,
  );
  // Matches the whole text, so at this point the day is the only title.
  const button = await screen.findByText(day().title);
  await act(async () => button.click());
  await waitFor(() => expect(button.textContent).toBe(`新日程、${day().title}`));
});

it.each<[() => unknown, string]>([
  [useCategories, 'CategoryProvider missing.'],
  [useSchedule, 'ScheduleProvider missing.'],
  [useDays, 'DaysProvider missing.'],
])('gives nothing outside the store (%#)', (useStore, message) => {
  // React logs errors thrown while rendering; this keeps the expected ones out of the test output.
  const log = vi.spyOn(console, 'error').mockReturnValue(undefined);
  expect(() => renderHook(useStore)).toThrow(message);
  log.mockRestore();
});
