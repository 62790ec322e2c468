import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { SyncStatus } from '../../engine/syncView';
import { createIndicatorTiming } from './indicatorTiming';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it.each<[string, [SyncStatus, number][], boolean[]]>([
  [
    'a short sync',
    [
      ['syncing', 500],
      ['synced', 10],
    ],
    [false, false],
  ],
  [
    'a long sync and its good end',
    [
      ['syncing', 700],
      ['synced', 1700],
      ['synced', 2000],
    ],
    [true, true, false],
  ],
  [
    'a change that goes on to wait',
    [
      ['syncing', 700],
      ['offline-pending', 9000],
      ['synced', 0],
    ],
    [true, true, false],
  ],
  [
    'what needs the user',
    [
      ['awaiting-account-choice', 0],
      ['retrying', 9000],
      ['local-only', 0],
    ],
    [true, true, false],
  ],
])('shows or spares the user %s', (_, steps, shown) => {
  const timing = createIndicatorTiming();
  const seen = steps.map(([status, milliseconds], index) => {
    if (status !== steps[index - 1]?.[0]) timing.follow(status);
    vi.advanceTimersByTime(milliseconds);
    return timing.snapshot();
  });
  expect(seen).toEqual(shown);
});
