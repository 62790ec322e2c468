import type { DateKey, MatterDay } from '@/core';
import { PLAIN_EFFECTS } from './dayEditorFlow';

/** A day as the editor begins with it; its first save gives it revision 1. */
export const newDay = (id: string, today: DateKey, count: MatterDay['count'], now: Date): MatterDay => ({
  id,
  title: '',
  targetDate: today,
  count,
  note: '',
  pinned: false,
  linkedEventId: null,
  background: 'sage',
  appearance: 'light',
  photoUri: null,
  ...PLAIN_EFFECTS,
  createdAt: now.toISOString(),
  revision: 0,
});
