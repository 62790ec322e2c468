import { fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { AppWindow } from '@/testing/AppWindow';
import { DayEditor } from './DayEditor';

vi.mock('@/data', async (original) => ({
  ...(await original<object>()),
  useDays: () => ({}),
  useSchedule: () => ({ events: [] }),
}));

it('the keyboard stays on the switch between a day and its looks', async () => {
  const nothing = () => undefined;
  render(<DayEditor storedDay={null} today="2026-12-24" onClose={nothing} onSaved={nothing} />, {
    wrapper: AppWindow,
  });
  for (const [name, shown] of [
    ['样式', '背景'],
    ['内容', '日期'],
  ] as const) {
    const option = await screen.findByRole('button', { name });
    option.focus();
    fireEvent.click(option);
    expect(await screen.findByText(shown)).toBeTruthy();
    expect(document.activeElement).toBe(option);
  }
});
