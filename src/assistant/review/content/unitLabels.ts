import type { DayUnit } from '@/core';
import type { TextKey } from '@/i18n';

/** The text key of what a count day counts in. */
export const UNIT_LABELS: Readonly<Record<DayUnit, TextKey>> = {
  days: 'ask.editor.unit.days',
  weeks: 'ask.editor.unit.weeks',
  months: 'ask.editor.unit.months',
  ymd: 'ask.editor.unit.ymd',
};
