import type { MatterDay } from '@/core';
import { type LocalState, newLocalState } from './state/localState';

/** Ids for tests: "id-1", "id-2" and so on. */
export const countedIds = (): (() => string) => {
  let last = 0;
  return () => {
    last += 1;
    return `id-${last}`;
  };
};

export const day = (values: Partial<MatterDay> = {}): MatterDay => ({
  id: 'day',
  title: '周年纪念',
  targetDate: '2026-05-20',
  count: 'to',
  note: '',
  pinned: false,
  linkedEventId: null,
  background: 'none',
  photoUri: null,
  blur: 0,
  overlay: 0.4,
  createdAt: '2026-01-01T00:00:00.000Z',
  revision: 1,
  ...values,
});

export const stateWith = (values: Partial<LocalState> = {}): LocalState => ({
  ...newLocalState(() => 'device'),
  ...values,
});
