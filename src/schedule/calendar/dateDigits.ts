import type { DateKey } from '@/core';
import { formatDay, t } from '@/i18n';

const MASK = 'YYYY-MM-DD';
const FIRST_YEAR = 1000;

export type DateDigits =
  | { kind: 'empty' }
  | { kind: 'partial'; month?: DateKey }
  | { kind: 'invalid'; reason: string; month?: DateKey }
  | { kind: 'date'; date: DateKey };

/** The typed digits with their dashes, and what the mask still holds. */
export function formatDateDigits(digits: string): { typed: string; rest: string } {
  let typed = digits.slice(0, 4);
  if (digits.length >= 4) typed += `-${digits.slice(4, 6)}`;
  if (digits.length >= 6) typed += `-${digits.slice(6, 8)}`;
  return { typed, rest: MASK.slice(typed.length) };
}

/** What up to eight digits, typed as year, month and day, mean so far. */
export function readDateDigits(digits: string): DateDigits {
  if (digits === '') return { kind: 'empty' };
  if (digits.length < 6) return { kind: 'partial' };
  const [year, month] = [Number(digits.slice(0, 4)), Number(digits.slice(4, 6))];
  if (year < FIRST_YEAR || month < 1 || month > 12) {
    return { kind: 'invalid', reason: t('schedule.goToDate.invalidMonth') };
  }
  const prefix = `${digits.slice(0, 4)}-${digits.slice(4, 6)}`;
  const first = `${prefix}-01`;
  if (digits.length < 8) return { kind: 'partial', month: first };
  const day = Number(digits.slice(6, 8));
  const length = new Date(Date.UTC(year, month, 0)).getUTCDate();
  if (day < 1 || day > length) {
    const name = formatDay(first, { month: 'long', year: 'numeric' });
    const reason = t('schedule.goToDate.monthLength', { month: name, count: length });
    return { kind: 'invalid', reason, month: first };
  }
  return { kind: 'date', date: `${prefix}-${digits.slice(6, 8)}` };
}
