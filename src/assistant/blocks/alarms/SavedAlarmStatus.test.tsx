import { fireEvent, render, screen, waitFor } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { reminder } from '@/core/testItems';
import { AppWindow } from '@/testing/AppWindow';
import { eventCard } from '../../testRecords';
import { SavedAlarmStatus } from './SavedAlarmStatus';

const alarm = reminder({ alarm: true });
const delivery = { alarmPermission: 'denied', scheduledAlarmKeys: [], fallbackAlarmKeys: [] };

vi.mock('@/data', () => ({ useSchedule: () => ({ events: [alarm] }) }));
vi.mock('@/reminders', () => ({ useNotifications: () => delivery, alarmScheduleKey: String }));

it('asks for alarms until they are allowed in the settings, and not again by itself', async () => {
  const cards = [eventCard({}, { linkedReminders: [alarm] })];
  const { rerender } = render(<SavedAlarmStatus cards={cards} />, { wrapper: AppWindow });
  const tell = (alarmPermission: string): void => {
    delivery.alarmPermission = alarmPermission;
    rerender(<SavedAlarmStatus cards={cards} />);
  };
  fireEvent.click(await screen.findByText('开启闹钟'));
  await screen.findByText('前往设置');
  tell('denied');
  expect(screen.queryByText('前往设置')).not.toBeNull();
  tell('granted');
  await waitFor(() => expect(screen.queryByText('前往设置')).toBeNull());
  tell('denied');
  expect(screen.queryByText('前往设置')).toBeNull();
});
