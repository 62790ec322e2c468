import { fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { event } from '@/core/testItems';
import { CategoryProvider, ScheduleProvider } from '@/data';
import { AppWindow } from '@/testing/AppWindow';
import { ToastProvider } from '@/ui';
import { change } from '../../testRecords';
import { ProposalEditor } from './ProposalEditor';

vi.mock('@/data/repository/localRepository', async () => {
  const { testRepository } = await import('@/data/stores/testRepository');
  return { localRepository: testRepository({}).repository };
});

it('shows the days on which a series will come that moves to another day', async () => {
  const weekly = event({ date: '2026-03-11', repeat: { frequency: 'weekly', weekdays: [3] } });
  const moved = change({
    action: 'update',
    target: { itemId: weekly.id, scope: 'following', occurrenceKey: weekly.date },
    beforeEvent: weekly,
    afterEvent: { ...weekly, date: '2026-03-13' },
  });
  render(
    <CategoryProvider>
      <ScheduleProvider>
        <ToastProvider>
          <ProposalEditor change={moved} busy={false} onClose={vi.fn()} onSave={vi.fn()} />
        </ToastProvider>
      </ScheduleProvider>
    </CategoryProvider>,
    { wrapper: AppWindow },
  );
  fireEvent.click(screen.getByRole('button', { name: '全部详情' }));
  expect(await screen.findByRole('button', { name: /^重复，每周五/ })).toBeTruthy();
});
