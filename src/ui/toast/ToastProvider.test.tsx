import { act, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { AppWindow } from '@/testing/AppWindow';
import { ToastProvider, useToast } from '.';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

let show: (message: string) => void;
const Screen = () => {
  show = useToast().show;
  return null;
};

it('shows the last message for two seconds from its own call, and has it read out', () => {
  render(
    <ToastProvider>
      <Screen />
    </ToastProvider>,
    { wrapper: AppWindow },
  );
  const isShown = (message: string) => screen.queryAllByText(message, { ignore: '[aria-live] *' }).length > 0;
  act(() => show('已保存'));
  act(() => vi.advanceTimersByTime(1000));
  act(() => show('已复制'));
  expect(document.querySelector('[aria-live]')?.textContent).toBe('已复制');
  act(() => vi.advanceTimersByTime(1999));
  expect(isShown('已复制')).toBe(true);
  act(() => vi.advanceTimersByTime(1));
  act(() => vi.advanceTimersByTime(500));
  expect(isShown('已复制')).toBe(false);
});

it('is missing outside its provider', () => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  expect(() => render(<Screen />)).toThrow('ToastProvider missing');
});
