import type { ClockFormat, DateKey } from '@/core';
import { t } from '@/i18n';
import { locationParts } from '@/wording';
import { isOpen } from '../../presentation/agenda/agendaChanges';
import type { AgendaItemRow } from '../../presentation/agenda/agendaRow';
import { clock, dotJoin, timeRange } from '../../presentation/wording';
import { dayCountOf } from '../cards/cardWhen';

/** The item at the place where the proposal would put it. */
export const isProposed = ({ change }: AgendaItemRow): boolean =>
  change !== undefined && change.role === 'new' && isOpen(change);

/** The item at a place where it won't be. */
export const isFaded = ({ change }: AgendaItemRow): boolean =>
  change !== undefined && (change.role === 'new' ? change.status === 'withdrawn' : change.action === 'move');

/** An item that goes for good. */
export const isStruck = ({ change }: AgendaItemRow): boolean =>
  change?.role === 'leaving' && change.action === 'delete';

export const leavesTime = ({ change }: AgendaItemRow): boolean =>
  change?.role === 'leaving' && change.action === 'move';

/** When a row takes place, in the column before it. */
export function rowTime(row: AgendaItemRow, format: ClockFormat): string {
  const { card, start, end, span, timeLabel, context } = row;
  if (card.kind === 'day') return 'Days';
  if (card.kind === 'event' && card.value.allDay) return t('common.allDay');
  if (timeLabel === 'Continues') return t('ask.agenda.continues');
  if (timeLabel === 'Until') return t('ask.agenda.until', { time: clock(end, format) });
  return span && !context ? timeRange(start, end, format) : clock(start, format);
}

/** Where an event takes place, unless a change has more to say. */
function placeText({ card, change }: AgendaItemRow): string {
  const isTold = !change || (change.action === 'create' && change.status !== 'withdrawn');
  if (!isTold || card.kind !== 'event' || card.value.itemType !== 'event') return '';
  const { place, links } = locationParts(card.value.location);
  return place || (links.length > 0 ? t('ask.agenda.online') : '');
}

export const rowDetail = (row: AgendaItemRow): string =>
  dotJoin([row.change?.note, row.context, placeText(row)]);

/** What a count day counts, after its title. */
export function countSuffix({ card }: AgendaItemRow, today: DateKey): string {
  if (card.kind !== 'day') return '';
  const { value, label } = dayCountOf(card.value, today);
  return t('ask.agenda.dayCountSuffix', { value, label });
}
