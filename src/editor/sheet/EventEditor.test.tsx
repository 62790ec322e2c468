import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import type { ComponentProps } from 'react';
import { expect, it, vi } from 'vitest';
import { displayOccurrencesForDate } from '@/core';
import { event } from '@/core/testItems';
import { CategoryProvider, DaysProvider, ScheduleProvider, useSchedule } from '@/data';
import { useFormKeeper } from '@/items';
import { AppWindow } from '@/testing/AppWindow';
import { ToastProvider } from '@/ui';
import { EventEditor } from './EventEditor';

vi.mock('@/data/repository/localRepository', async () => {
  const { testRepository } = await import('@/data/stores/testRepository');
  const events = [event({ timeZone: 'Asia/Shanghai' })];
  const initialized = { events: true, categories: true };
  return { localRepository: testRepository({ events, initialized }).repository };
});

interface HostProps extends Pick<ComponentProps<typeof EventEditor>, 'onClose' | 'leaves' | 'onKeep'> {
  layout: string;
}

const Editor = ({ layout, ...host }: HostProps) => {
  const { events } = useSchedule();
  const keeper = useFormKeeper('event');
  const target = displayOccurrencesForDate(events, '2026-01-05', 'Asia/Shanghai')[0];
  return (
    <>
      <output>{events.map(({ title }) => title)}</output>
      {target && <EventEditor key={layout} date="2026-01-05" target={target} keeper={keeper} {...host} />}
    </>
  );
};

const editor = (layout: string, host: Omit<HostProps, 'layout'>) => (
  <CategoryProvider>
    <ScheduleProvider>
      <DaysProvider>
        <ToastProvider>
          <Editor layout={layout} {...host} />
        </ToastProvider>
      </DaysProvider>
    </ScheduleProvider>
  </CategoryProvider>
);

const press = async (name: string) => {
  const button = await screen.findByRole('button', { name });
  await act(async () => fireEvent.click(button));
};
const title = () => screen.findByLabelText<HTMLInputElement>('标题');

it('keeps the input until it is saved or given up', async () => {
  const onClose = vi.fn();
  const { rerender } = render(editor('phone', { onClose }), { wrapper: AppWindow });
  fireEvent.change(await title(), { target: { value: '家长会' } });

  await press('关闭');
  expect(onClose).not.toHaveBeenCalled();
  await press('继续编辑');

  // The window has got another layout, for which the sheet is made anew.
  rerender(editor('wide', { onClose }));
  expect((await title()).value).toBe('家长会');
  await press('关闭');
  await press('继续编辑');

  // Another form is to take its place.
  const onKeep = vi.fn();
  rerender(editor('wide', { onClose, leaves: true, onKeep }));
  await press('继续编辑');
  expect(onKeep).toHaveBeenCalledOnce();
  expect(onClose).not.toHaveBeenCalled();

  await press('保存');
  await waitFor(() => expect(onClose).toHaveBeenCalledOnce());
  expect(screen.getByRole('status').textContent).toBe('家长会');
});
