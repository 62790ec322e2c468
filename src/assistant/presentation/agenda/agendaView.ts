import type { ClockFormat, DateKey } from '@/core';
import type { B2Proposal } from '@/data/schemas';
import type { BlockOf } from '../replyTypes';
import { agendaChanges } from './agendaChanges';
import { type AgendaCounts, agendaCount } from './agendaCount';
import type { ReplyAgendaRow } from './agendaRow';
import { agendaRows } from './agendaRows';

type Agenda = BlockOf<'agenda'>;

export interface AgendaView {
  days: { date: DateKey; rows: ReplyAgendaRow[]; counts: AgendaCounts }[];
  counts: AgendaCounts;
}

function makeView(block: Agenda, proposal: B2Proposal | null, format: ClockFormat): AgendaView {
  const changes = agendaChanges(block.pending, proposal);
  const days = block.days.map(({ date, cards }) => {
    const rows = agendaRows(date, cards, block.timeZone, format, block.range, changes);
    return { date, rows, counts: agendaCount([rows]) };
  });
  return { days, counts: agendaCount(days.map(({ rows }) => rows)) };
}

interface Made {
  proposal: B2Proposal | null;
  format: ClockFormat;
  view: AgendaView;
}

/** Blocks never change: a chat of a hundred turns makes each view once, and again only when its changes are at stake. */
const made = new WeakMap<Agenda, Made>();

/** The days of an agenda block as they are drawn. */
export function agendaView(block: Agenda, proposal: B2Proposal | null, format: ClockFormat): AgendaView {
  const isOpen = block.pending?.some(({ state }) => !state) ?? false;
  const current = isOpen ? proposal : null;
  const known = made.get(block);
  if (known && known.proposal === current && known.format === format) return known.view;
  const view = makeView(block, current, format);
  made.set(block, { proposal: current, format, view });
  return view;
}
