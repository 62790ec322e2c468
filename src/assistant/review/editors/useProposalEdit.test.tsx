import { act, renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { event } from '@/core/testItems';
import { AppWindow } from '@/testing/AppWindow';
import { change } from '../../testRecords';
import { useProposalEdit } from './useProposalEdit';

it('forgets a refused end with the next input', async () => {
  const save = vi.fn(async () => undefined);
  const meeting = change({ afterEvent: event({ startMinute: 600 }) });
  const { result } = renderHook(() => useProposalEdit(meeting, save, () => undefined), {
    wrapper: AppWindow,
  });
  const { date = '' } = meeting.afterEvent ?? {};
  act(() => result.current.editEnd({ date, minute: 540 }));
  act(() => result.current.saveEdited());
  expect(result.current.error).toContain('结束时间');
  expect(save).not.toHaveBeenCalled();
  act(() => result.current.editEvent({ startMinute: 480 }));
  expect(result.current.error).toBe('');
  await act(async () => result.current.saveEdited());
  expect(save).toHaveBeenCalledWith({ event: { ...meeting.afterEvent, startMinute: 480 } });
});
