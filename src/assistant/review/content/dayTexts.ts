import type { DayUnit } from '@/core';
import { t } from '@/i18n';

/** The text key of what a count day counts in. */
export const UNIT_LABELS: Readonly<Record<DayUnit, string>> = {
  days: 'ask.editor.unit.days',
  weeks: 'ask.editor.unit.weeks',
  months: 'ask.editor.unit.months',
  ymd: 'ask.editor.unit.ymd',
};

/** "map-pin" is "mapPin" among the texts. */
export const camelName = (name: string): string =>
  name.replace(/-(\w)/g, (_, letter: string) => letter.toUpperCase());

export const iconLabel = (icon: string): string => t('days.editor.iconName', { icon: camelName(icon) });
