import type { ClockFormat } from '@/core';
import type { SyncEntity } from '@/data/schemas';
import { dateLabel } from '@/i18n';
import { browseMessages, eventPresentation, joinMeta } from '@/wording';

/** When a saved copy's item is: two with one title are told apart by it. A category is at no time. */
export function savedCopyTime({ kind, value }: SyncEntity, zone: string, timeFormat?: ClockFormat): string {
  if (kind === 'category') return '';
  if (kind === 'day') return dateLabel(value.targetDate, { year: 'numeric', month: 'short', day: 'numeric' });
  const { date, time } = eventPresentation(value, zone, timeFormat);
  return joinMeta([browseMessages.repeat(value.repeat), date, time]);
}
