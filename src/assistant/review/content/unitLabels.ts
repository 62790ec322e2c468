import type { DayUnit } from '@/core';

/** The text key of what a count day counts in. */
export const UNIT_LABELS: Readonly<Record<DayUnit, string>> = {
  days: 'ask.editor.unit.days',
  weeks: 'ask.editor.unit.weeks',
  months: 'ask.editor.unit.months',
  ymd: 'ask.editor.unit.ymd',
};
