import { dayBackgrounds, dayDecorations, dayIcons, dayUnits } from '@/core';
import { isRecord, isText } from '../json/isRecord';
import { isCategoryColorId } from '../records/categories';

const among = (values: readonly string[], value: unknown): boolean => isText(value) && values.includes(value);

const repairedDay = (day: Record<string, unknown>): Record<string, unknown> => {
  const repaired = { ...day };
  if (isText(day.background) && !among(dayBackgrounds, day.background)) repaired.background = 'none';
  if (day.icon !== undefined && day.icon !== null && !among(dayIcons, day.icon)) repaired.icon = null;
  const choices = { decoration: dayDecorations, unit: dayUnits, appearance: ['light', 'dark'] };
  for (const [name, values] of Object.entries(choices)) {
    if (name in day && !among(values, day[name])) delete repaired[name];
  }
  return repaired;
};

/** Replaces choices that this version does not know, so that the rest of the record can be read. */
export const repairRecord = (kind: unknown, value: unknown): unknown => {
  if (!isRecord(value)) return value;
  if (kind === 'day') return repairedDay(value);
  if (kind === 'category' && isText(value.colorId) && !isCategoryColorId(value.colorId)) {
    return { ...value, colorId: 'slate' };
  }
  return value;
};

/** Repairs the record inside a sync entity. */
export const repairEntity = (entity: unknown): unknown =>
  isRecord(entity) && among(['event', 'category', 'day'], entity.kind)
    ? { ...entity, value: repairRecord(entity.kind, entity.value) }
    : entity;
