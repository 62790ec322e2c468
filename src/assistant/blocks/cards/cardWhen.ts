import { type ClockFormat, type DateKey, type MatterDayCount, matterDayCount } from '@/core';
import type { B2Card, SyncDay } from '@/data/schemas';
import { t } from '@/i18n';
import { eventPresentation, type OccurrencePresentation } from '@/wording';
import type { EventCard } from '../../presentation/replyTypes';
import { shortDate } from '../../presentation/wording';

/** What a count day of a reply counts today; its photo stays in the cloud. */
export const dayCountOf = (day: SyncDay, today: DateKey): MatterDayCount =>
  matterDayCount({ ...day, photoUri: null }, today);

/** The wording of the shown occurrence's date and time on the clock of a zone. */
export const cardPresentation = (
  { value, actualDate, display }: Pick<EventCard, 'value' | 'actualDate' | 'display'>,
  zone: string,
  timeFormat: ClockFormat,
  weekday = false,
): OccurrencePresentation =>
  eventPresentation({ ...value, actualDate, startInstant: display?.startInstant }, zone, timeFormat, {
    weekday,
  });

/** When the item of a card takes place, in one line. */
export function cardWhen(card: B2Card, timeFormat: ClockFormat, today: DateKey, weekday = false): string {
  if (card.kind === 'availability') return shortDate(card.date);
  if (card.kind === 'day') {
    const { date, value, label } = dayCountOf(card.value, today);
    return t('ask.card.dayCount', { date: shortDate(date), value, label });
  }
  const zone = card.display?.timeZone ?? card.value.timeZone ?? 'UTC';
  return cardPresentation(card, zone, timeFormat, weekday).summary;
}
