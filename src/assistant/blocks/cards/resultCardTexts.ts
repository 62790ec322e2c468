import type { ClockFormat, DateKey } from '@/core';
import type { B2Card } from '@/data/schemas';
import { t } from '@/i18n';
import { repetitionDetails } from '@/wording';
import { seriesProgressText } from '../../presentation/cardWording';
import type { CardOf, EventCard } from '../../presentation/replyTypes';
import { dotJoin, timeRange } from '../../presentation/wording';
import { parentCard } from '../details/relatedCards';
import { cardPresentation, dayCountOf } from './cardWhen';

/** Count days have a name of their own, in every language. */
export const DAY_BADGE = 'Tallywick';

/** What a card shows: a reminder stands for the event that it belongs to. */
export const shownItem = (card: EventCard): EventCard => parentCard(card) ?? card;

export function badgeText(card: B2Card): string {
  if (card.kind === 'availability') return t('ask.card.freeTime');
  if (card.kind === 'day') return DAY_BADGE;
  const { value, category } = card;
  return category
    ? t('ask.card.kindCategory', { kind: value.itemType, category: category.name })
    : t('ask.card.kind', { kind: value.itemType });
}

export function spokenCard(card: B2Card): string {
  if (card.kind === 'availability') return t('ask.card.viewFreeTimeA11y', { date: card.date });
  const { title } = card.kind === 'event' ? shownItem(card).value : card.value;
  return card.kind === 'event' && card.series
    ? t('ask.card.viewSeriesA11y', {
        title,
        progress: seriesProgressText(card.series.past, card.series.left),
      })
    : t('ask.details.viewA11y', { title });
}

export const freeWindowsText = ({ windows }: CardOf<'availability'>, format: ClockFormat): string =>
  windows.length === 0
    ? t('ask.card.noFreeWindow')
    : windows.map(({ start, end }) => timeRange(start, end, format)).join('\n');

export function dayText({ value: day }: CardOf<'day'>, today: DateKey): string {
  const { date, value, label } = dayCountOf(day, today);
  return t('ask.card.dayCount', { date, value, label });
}

export function whenText(item: EventCard, zone: string, format: ClockFormat): string {
  const { summary } = cardPresentation(item, zone, format);
  return item.value.itemType === 'reminder' && item.value.alarm
    ? t('ask.card.withAlarm', { summary })
    : summary;
}

/** The zone in which an event takes place, where the user may wonder about it. */
export function placementZone({ value, display }: EventCard, userZone: string): string | null {
  if (value.itemType !== 'event') return null;
  const zone = display?.timeZone ?? value.timeZone ?? userZone;
  if (display?.continued) return t('ask.card.zoneContinued', { zone });
  const differs = zone !== userZone || (display !== undefined && zone !== value.timeZone);
  return differs ? zone : null;
}

/** How a series repeats and until when. */
export function ruleText({ value }: Pick<EventCard, 'value'>, format: ClockFormat): string {
  const { title, ending } = repetitionDetails(value, format);
  return dotJoin([title, ending]);
}
