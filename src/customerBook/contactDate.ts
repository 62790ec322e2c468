import { formatDate, t } from '@/i18n';

const DAY = { month: 'long', day: 'numeric' } as const;

/** The day of a contact on the device's calendar, such as "今天", "12月8日" or "2025年12月8日"; "" if it can't be read. */
export function contactDate(at: string, now: number = Date.now()): string {
  const [date, today] = [new Date(at), new Date(now)];
  if (Number.isNaN(date.getTime())) return '';
  if (date.toDateString() === today.toDateString()) return t('customers.row.today');
  return formatDate(date, date.getFullYear() === today.getFullYear() ? DAY : { ...DAY, year: 'numeric' });
}

/** Monday's first moment in the week of an instant, on the device's clock. */
export function startOfWeek(now: number = Date.now()): Date {
  const date = new Date(now);
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() - ((date.getDay() + 6) % 7));
}
