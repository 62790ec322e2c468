import { act, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { AppWindow } from '@/testing/AppWindow';
import { AllowAlarmsSheet } from './AllowAlarmsSheet';

const phone = vi.hoisted(() => ({ permission: 'denied', comeBack: () => undefined as unknown }));

vi.mock('@/reminders', () => ({ alarmPermission: async () => phone.permission }));
vi.mock('@/platform/foreground', () => ({
  onForeground: (listener: () => void) => {
    phone.comeBack = listener;
    return () => undefined;
  },
}));

it('goes once alarms are allowed in the settings, and not before', async () => {
  const [onAnswered, onClose] = [vi.fn(), vi.fn()];
  render(<AllowAlarmsSheet isDenied onAnswered={onAnswered} onClose={onClose} />, { wrapper: AppWindow });
  await screen.findByText('前往设置');
  await act(async () => phone.comeBack());
  expect(onClose).not.toHaveBeenCalled();
  phone.permission = 'granted';
  await act(async () => phone.comeBack());
  expect([onAnswered, onClose].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
});
