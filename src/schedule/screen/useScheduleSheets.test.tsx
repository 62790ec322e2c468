import { act, renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { displayOccurrencesForDate } from '@/core';
import { event } from '@/core/testItems';
import { useScheduleSheets } from './useScheduleSheets';

const items = [event(), event({ id: 'other' })];
const occurrences = displayOccurrencesForDate(items, '2026-01-05', 'Asia/Shanghai');
const [first, second] = occurrences;
if (!first || !second) throw new Error('Two occurrences are needed.');

it('what is chosen in details above a group waits until both have left, unless details open again', () => {
  const show = vi.fn();
  const { result } = renderHook(() => useScheduleSheets(show));
  act(() => result.current.openGroup(occurrences));
  act(() => result.current.setDetails(first));
  act(() => result.current.leaveDetails({ kind: 'edit', event: first }));
  expect(result.current).toMatchObject({ details: null, editor: null, group: occurrences });
  act(() => result.current.finishGroupDetails());
  expect(result.current).toMatchObject({ editor: first, group: null });

  act(() => result.current.openGroup(occurrences));
  act(() => result.current.setDetails(first));
  act(() => result.current.leaveDetails({ kind: 'show', event: first }));
  act(() => result.current.setDetails(second));
  act(() => result.current.setDetails(null));
  act(() => result.current.finishGroupDetails());
  expect(result.current.group).toBe(occurrences);
  expect(show).not.toHaveBeenCalled();
});

it('a form takes the place of another only once that one has been left', () => {
  const { result } = renderHook(() => useScheduleSheets(vi.fn()));
  act(() => result.current.setEditor(first));
  act(() => result.current.setDetails(second));
  act(() => result.current.leaveDetails({ kind: 'edit', event: second }));
  expect(result.current).toMatchObject({ editor: first, leavesEditor: true });
  act(() => result.current.keepEditor());
  expect(result.current).toMatchObject({ editor: first, leavesEditor: false });

  act(() => result.current.setEditor(second));
  act(() => result.current.setEditor(null));
  expect(result.current).toMatchObject({ editor: second, leavesEditor: false });
  act(() => result.current.setEditor(null));
  expect(result.current.editor).toBeNull();
});

it('a group of one opens its details, whose choices are carried out at once', () => {
  const show = vi.fn();
  const { result } = renderHook(() => useScheduleSheets(show));
  act(() => result.current.openGroup([first]));
  expect(result.current).toMatchObject({ details: first, group: null });
  act(() => result.current.leaveDetails({ kind: 'show', event: first }));
  expect(result.current.details).toBeNull();
  expect(show).toHaveBeenCalledWith(first);
});
