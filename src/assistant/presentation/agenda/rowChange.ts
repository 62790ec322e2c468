/*
 * Works out what the proposed changes mean for one card's row, and writes the note below it. A
 * card that a change brought along is the item at its new place; any other card is checked for a
 * change that moves or deletes it. Notes name a date only when it differs from the day whose rows
 * are being written.
 */
import { type ClockFormat, type DateKey, zonedClock } from '@/core';
import type { B2Card } from '@/data/schemas';
import { t } from '@/i18n';
import { durationText } from '@/wording';
import { clock, dotJoin, shortDate } from '../wording';
import { type AgendaChange, isOpen } from './agendaChanges';
import type { AgendaRowChange } from './agendaRow';
import { startOf } from './cardPlace';

/** The day for whose rows the notes are written. */
interface AgendaDay {
  date: DateKey;
  zone: string;
  format: ClockFormat;
}

const placeText = (day: AgendaDay, date: DateKey, time: string): string =>
  date === day.date ? time : t('ask.agenda.dayAndTime', { date: shortDate(date), time });

function destination({ card }: AgendaChange, day: AgendaDay): string {
  if (card?.kind !== 'event') return '';
  if (card.value.allDay) return placeText(day, card.actualDate, t('common.allDay'));
  // The start is read on the agenda's clock, since an event with its own time zone may fall on
  // another date there.
  const { date, minute } = zonedClock(startOf(card, day.zone), day.zone);
  return placeText(day, date, clock(minute, day.format));
}

function newNote(change: AgendaChange, day: AgendaDay): string {
  const { card, from, status } = change;
  // A settled change says only whether it was saved or withdrawn; the details below matter while
  // it is open.
  if (!isOpen(change)) return t(status === 'saved' ? 'ask.change.saved' : 'ask.change.withdrawn');
  const item = card?.kind === 'event' ? card.value : undefined;
  // An estimated length is mentioned only for items with a time, and the old place only if the
  // change carries one.
  return dotJoin([
    t(status === 'updated' ? 'ask.change.updatedNotSaved' : 'ask.change.notSaved'),
    item?.durationSource === 'estimated' && !item.allDay
      ? t('ask.change.estimated', { duration: durationText(item.duration) })
      : '',
    from ? t('ask.change.movedFrom', { when: placeText(day, from.date, clock(from.start, day.format)) }) : '',
  ]);
}

function leavingNote(change: AgendaChange, day: AgendaDay): string {
  // Withdrawn changes never get here, as `leavingChange` skips them, so a change that isn't open
  // has been saved.
  if (change.action === 'delete') return t(isOpen(change) ? 'ask.change.willDelete' : 'ask.change.deleted');
  return t(isOpen(change) ? 'ask.change.moving' : 'ask.change.moved', { where: destination(change, day) });
}

/** The change that takes an existing item away from its place. */
const leavingChange = (card: B2Card, changes: readonly AgendaChange[]): AgendaChange | undefined =>
  card.kind === 'event'
    ? changes.find(
        ({ action, status, target }) =>
          action !== 'create' &&
          status !== 'withdrawn' &&
          target?.itemId === card.value.id &&
          (card.value.repeat.frequency === 'none' || target.occurrenceKey === card.occurrenceKey),
      )
    : undefined;

/** What the changes mean for a card's row; `own` is the change that brought the card here. */
export function rowChange(
  card: B2Card,
  own: AgendaChange | undefined,
  changes: readonly AgendaChange[],
  day: AgendaDay,
): AgendaRowChange | undefined {
  // The card's own change comes first. Otherwise the first change aimed at the item counts, and
  // for a repeating item it must also name this very occurrence, or one moved date would mark the
  // whole series.
  const change = own ?? leavingChange(card, changes);
  if (!change) return undefined;
  const { id, action, status } = change;
  const note = own ? newNote(change, day) : leavingNote(change, day);
  return { id, action, status, role: own ? 'new' : 'leaving', note };
}
