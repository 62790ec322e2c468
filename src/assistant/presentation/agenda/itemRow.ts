/*
 * Turns one card into its item row for a date, choosing the form by the kind of card. Only events
 * with a time get a span, which is what makes them count for conflicts and free time elsewhere.
 * Whole days and reminders aren't checked against the date here, so the caller must pass cards
 * that belong to it.
 */
import { type ClockFormat, DAY_MINUTES, type DateKey, zonedClock } from '@/core';
import type { B2Card } from '@/data/schemas';
import { t } from '@/i18n';
import type { EventCard } from '../replyTypes';
import { clock, shortDate } from '../wording';
import type { AgendaItemRow } from './agendaRow';
import { dayPart, lastDate, startOf } from './cardPlace';

const untimed = (card: B2Card, minute: number): AgendaItemRow => ({
  kind: 'item',
  card,
  start: minute,
  end: minute,
  crosses: false,
});

/**
 * The -1 sorts whole days ahead of an event at minute 0. The dates are spelled out only when the
 * item lasts longer than one day.
 */
const allDayRow = (card: EventCard): AgendaItemRow => ({
  ...untimed(card, -1),
  ...(card.value.duration > DAY_MINUTES && {
    context: t('ask.date.span', { from: shortDate(card.actualDate), to: shortDate(lastDate(card)) }),
  }),
});

/** A card's row in the agenda of a date; none when it has no place there. */
export function itemRow(
  card: B2Card,
  date: DateKey,
  zone: string,
  format: ClockFormat,
): AgendaItemRow | null {
  if (card.kind === 'availability') return null;
  if (card.kind === 'day') return untimed(card, -1);
  if (card.value.allDay) return allDayRow(card);
  if (card.value.itemType === 'reminder') {
    return untimed(card, card.display?.startMinute ?? zonedClock(startOf(card, zone), zone).minute);
  }
  const part = dayPart(card, date, zone);
  if (!part) return null;
  const { from, to, start, end, begins, ends } = part;
  // An event from Monday 22:00 to Wednesday 02:00 gives 1320–1440 on Monday, 0–1440 with
  // "Continues" on Tuesday, and 0–120 with "Until" on Wednesday. The first two also say when it
  // ends.
  return {
    kind: 'item',
    card,
    start,
    end,
    span: { from, to },
    crosses: begins.date !== ends.date,
    ...(begins.date < date && { timeLabel: ends.date === date ? 'Until' : 'Continues' }),
    ...(ends.date !== date && {
      context: t('ask.agenda.ends', { date: shortDate(ends.date), time: clock(ends.minute, format) }),
    }),
  };
}
