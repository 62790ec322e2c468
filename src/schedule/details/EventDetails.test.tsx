import { fireEvent, render, screen, waitFor } from '@testing-library/react';
import { type PropsWithChildren, useState } from 'react';
import { expect, it, vi } from 'vitest';
import { displayOccurrencesForDate, type Occurrence, type ScheduleItem } from '@/core';
import { event, reminder } from '@/core/testItems';
import type { ScheduleUpdate } from '@/data';
import { AppWindow } from '@/testing/AppWindow';
import { reminderColors } from '@/theme';
import { ToastProvider } from '@/ui';
import { EventDetails } from './EventDetails';

const schedule = vi.hoisted(
  (): { events: readonly ScheduleItem[]; setEvents(update: ScheduleUpdate): Promise<void> } => ({
    events: [],
    async setEvents(update) {
      schedule.events = update(schedule.events);
    },
  }),
);

vi.mock('@/data', async (original) => ({
  ...(await original<typeof import('@/data')>()),
  useSchedule: () => schedule,
  useCategories: () => ({
    categories: [],
    categoryColors: () => reminderColors.light,
    reminderColor: reminderColors.light,
  }),
}));

const Window = ({ children }: PropsWithChildren) => (
  <AppWindow>
    <ToastProvider>{children}</ToastProvider>
  </AppWindow>
);

interface Calls {
  onEdit: () => void;
  onShowInSchedule: () => void;
  onClose: () => void;
}

const Screen = ({ first, calls }: { first: Occurrence; calls: Calls }) => {
  const [occurrence, setOccurrence] = useState(first);
  return <EventDetails event={occurrence} onNavigate={setOccurrence} openedInSchedule {...calls} />;
};

const open = (id: string, ...items: ScheduleItem[]) => {
  schedule.events = items;
  const first = displayOccurrencesForDate(items, '2026-01-05', 'UTC').find((each) => each.id === id);
  if (!first) throw new Error('The item has no occurrence there.');
  const calls = { onEdit: vi.fn(), onShowInSchedule: vi.fn(), onClose: vi.fn() };
  const { rerender } = render(<Screen first={first} calls={calls} />, { wrapper: Window });
  const change = (...changed: ScheduleItem[]) => {
    schedule.events = changed;
    rerender(<Screen first={first} calls={{ ...calls }} />);
  };
  return { ...calls, change };
};

const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));

it('edits the reminder as it is now, not as it was when the sheet opened', async () => {
  const { onEdit, onClose, change } = open('reminder', reminder());
  await screen.findByRole('dialog');
  change(reminder({ date: '2026-01-06' }));
  press('编辑提醒');
  expect(onEdit).toHaveBeenCalledWith(expect.objectContaining({ displayDate: '2026-01-06' }));
  change();
  press('标记完成');
  expect(onClose).toHaveBeenCalledOnce();
  await waitFor(() => expect(document.body.textContent).toContain('此次日程不可用'));
});

it('leads from a reminder to its event, which can then be shown in the schedule', async () => {
  const linked = reminder({ linkedEventId: 'event', reminderOffsetMinutes: 15 });
  const { onShowInSchedule } = open('reminder', event({ title: '周会' }), linked);
  await screen.findByText('关联提醒');
  expect(screen.queryByText('标记完成')).toBeNull();
  expect(screen.queryByText('在日程中查看')).toBeNull();
  press(/^打开“周会”/);
  await screen.findByText('事件详情');
  press('在日程中查看');
  expect(onShowInSchedule).toHaveBeenCalledWith(expect.objectContaining({ id: 'event' }));
});
