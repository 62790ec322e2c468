/*
 * Builds one week of events and, from it, the agenda scenarios, the lunch choice and the free
 * times of the reply gallery. Rows go into days by date, days into an agenda block, and a pending
 * change is added both to the block and as a proposal. The parts share their numbers: the lunch
 * slots and the free windows fit around the week's events, so a changed time there has to be
 * followed through the rest.
 */
import { addDays, type DateKey, type ScheduleItem } from '@/core';
import type { B2AgendaPending, B2Block, B2Change, B2Proposal, SyncCategory } from '@/data/schemas';
import { type ItemRow, proposalOf, sampleItem, sampleRow } from '../sampleRecords';
import { type Samples, samplesOf } from './samples';

/**
 * Picks the one member of the block union that has this type.
 */
type BlockOf<Type extends B2Block['type']> = Extract<B2Block, { type: Type }>;

export const ZONE = 'America/Los_Angeles';

const MONDAY = '2026-10-26';
const WEDNESDAY = '2026-10-28';
const FRIDAY = '2026-10-30';

const work: SyncCategory = { id: 'work', name: 'Work', colorId: 'sky', colorMode: 'fixed' };

const row = (
  id: string,
  title: string,
  date: DateKey,
  startMinute: number,
  duration: number,
  values: Partial<ScheduleItem> = {},
): ItemRow =>
  sampleRow(sampleItem({ id, title, date, startMinute, duration, timeZone: ZONE, ...values }), work);

const call = { location: 'https://meet.example.com/team' };
const office = { location: 'Office, Room 4' };

/**
 * The start is a parameter because the same event is needed twice: at 960 in the week, and at 1080
 * as the card of the move.
 */
const yoga = (startMinute: number): ItemRow =>
  row('yoga', 'Yoga', FRIDAY, startMinute, 60, { location: 'Harbor Studio' });

const week: readonly ItemRow[] = [
  row('standup', 'Standup', MONDAY, 540, 30, call),
  row('planning', 'Planning', MONDAY, 840, 180, office),
  row('breakfast', 'Breakfast with Ana', '2026-10-27', 480, 60),
  row('research', 'Research', '2026-10-27', 600, 120),
  row('choir', 'Choir', '2026-10-27', 1080, 60),
  row('design', 'Design review', WEDNESDAY, 570, 90, office),
  row('client', 'Client call', WEDNESDAY, 840, 60, call),
  row('flowers', 'Water the flowers', WEDNESDAY, 1080, 1, { itemType: 'reminder' }),
  row('workshop', 'Workshop', '2026-10-29', 540, 600, { location: 'City Library' }),
  row('demo', 'Demo', FRIDAY, 600, 60, call),
  yoga(960),
  row('market', 'Farmers market', '2026-10-31', 540, 120),
];

/**
 * Runs past midnight: 1320 + 480 = 1800 minutes, which is 6:00 on Tuesday.
 */
const night = row('night', 'Night shift', MONDAY, 1320, 480, { location: 'Harbor Hospital' });

/**
 * The card holds the new time, 18:00, while from keeps the old one, 16:00 to 17:00. The target
 * names the event in the week that is to move.
 */
const move: B2AgendaPending = {
  id: 'move',
  action: 'move',
  card: yoga(1080),
  target: { itemId: 'yoga', occurrenceKey: FRIDAY },
  from: { date: FRIDAY, start: 960, end: 1020, timeZone: ZONE },
};

/**
 * Covers 11:30 to 13:30, the same slot that the choice offers on Friday.
 */
const lunch: B2AgendaPending = {
  id: 'lunch',
  action: 'create',
  card: row('lunch', 'Lunch with Sam', FRIDAY, 690, 120, { durationSource: 'estimated' }),
};

/** Overlaps the call with the client. */
const coffee: B2AgendaPending = {
  id: 'coffee',
  action: 'create',
  card: row('coffee', 'Coffee with Lee', WEDNESDAY, 870, 60, { location: 'Corner Cafe' }),
};

/**
 * Turns a pending entry into the proposal that belongs to it, under the same id.
 */
const proposalFor = ({ id, action, card }: B2AgendaPending): B2Proposal => {
  // Changes of a proposal have no move of their own here; a move is sent as an update.
  const changed: B2Change['action'] = action === 'move' ? 'update' : action;
  return proposalOf(`qa-${id}`, {
    id,
    action: changed,
    ...(card?.kind === 'event' && { afterEvent: card.value }),
  });
};

export interface AgendaScenario {
  block: BlockOf<'agenda'>;
  proposal: B2Proposal | null;
  offersChoice: boolean;
}

/**
 * Extra rows come before the week's own. The night shift needs this on Tuesday, as it would not be
 * found there by its date. A day without rows gets an empty list, as the Sunday of the week does.
 */
const dayOf = (date: DateKey, extra: readonly ItemRow[] = []) => ({
  date,
  cards: [...extra, ...week.filter(({ actualDate }) => actualDate === date)],
});

const agenda = (
  days: BlockOf<'agenda'>['days'],
  more: Pick<BlockOf<'agenda'>, 'focus' | 'pending'> = {},
): BlockOf<'agenda'> => ({ type: 'agenda', purpose: 'overview', timeZone: ZONE, days, ...more });

/**
 * An agenda with nothing pending, and so without a proposal.
 */
const plain = (block: BlockOf<'agenda'>, offersChoice = false): AgendaScenario => ({
  block,
  proposal: null,
  offersChoice,
});

/**
 * The state is laid over the pending entry; left out, it is undefined, as for a change that is
 * only prepared. The proposal is given in either case.
 */
const changed = (date: DateKey, pending: B2AgendaPending, state?: B2AgendaPending['state']) => ({
  block: agenda([dayOf(date)], { pending: [{ ...pending, state }] }),
  proposal: proposalFor(pending),
  offersChoice: false,
});

/** An agenda in each state that it can take. */
export const agendaScenarios: Samples<AgendaScenario> = samplesOf({
  'Week + choice': plain(
    agenda(
      Array.from({ length: 7 }, (_, index) => dayOf(addDays(MONDAY, index))),
      { focus: [WEDNESDAY, FRIDAY] },
    ),
    true,
  ),
  'Move in place': changed(FRIDAY, move),
  Prepared: changed(FRIDAY, lunch),
  Overlap: changed(WEDNESDAY, coffee),
  Saved: changed(FRIDAY, lunch, 'saved'),
  Withdrawn: changed(FRIDAY, lunch, 'withdrawn'),
  'Night shift': plain(
    agenda([{ date: MONDAY, cards: [night] }, dayOf('2026-10-27', [night]), dayOf(WEDNESDAY)], {
      focus: [WEDNESDAY],
    }),
  ),
  'Nothing in range': plain(
    agenda(['2026-11-01', '2026-11-02', '2026-11-03'].map((date) => ({ date, cards: [] }))),
  ),
});

const lunchOption = (id: string, label: string, date: DateKey) => ({
  id,
  label,
  detail: 'Free for two hours',
  slot: { date, start: 690, end: 810, timeZone: ZONE },
  conflicts: [],
});

export const lunchChoice: BlockOf<'choice'> = {
  type: 'choice',
  id: 'lunch-time',
  options: [lunchOption('wed', 'Wednesday', WEDNESDAY), lunchOption('fri', 'Friday', FRIDAY)],
};

/**
 * Shared by both free days: a range from 11:00 to 14:30.
 */
const lunchtime = {
  kind: 'availability' as const,
  timeZone: ZONE,
  start: 660,
  end: 870,
  minutes: 120,
  gap: 30,
};

/**
 * Windows keep thirty minutes clear of events. On Wednesday the review ends at 660 and the client
 * call starts at 840, which leaves 690 to 810. On Friday the demo ends at 660 and yoga is far off,
 * so the window runs from 690 to the end of the range at 870.
 */
export const freeTime: BlockOf<'free'> = {
  type: 'free',
  days: [
    {
      ...lunchtime,
      date: WEDNESDAY,
      windows: [{ start: 690, end: 810 }],
      busy: [
        { start: 660, end: 690 },
        { start: 810, end: 870 },
      ],
    },
    {
      ...lunchtime,
      date: FRIDAY,
      windows: [{ start: 690, end: 870 }],
      busy: [{ start: 660, end: 690 }],
    },
  ],
};
