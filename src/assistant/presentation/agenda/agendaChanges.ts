import type { B2AgendaPending, B2Proposal } from '@/data/schemas';

/** A proposed change in an agenda, with what has become of it. */
export interface AgendaChange extends B2AgendaPending {
  /** "updated": still open, but the proposal now places the item differently. */
  status: 'pending' | 'updated' | 'saved' | 'withdrawn';
}

export const isOpen = ({ status }: Pick<AgendaChange, 'status'>): boolean =>
  status === 'pending' || status === 'updated';

const PLACE_FIELDS = ['date', 'startMinute', 'duration', 'allDay'] as const;

function statusOf({ id, card, state }: B2AgendaPending, proposal: B2Proposal | null): AgendaChange['status'] {
  if (state) return state;
  const change = proposal?.changes.find((other) => other.id === id);
  if (!change) return 'withdrawn';
  const { afterEvent } = change;
  const hasMoved =
    card?.kind === 'event' &&
    afterEvent !== undefined &&
    PLACE_FIELDS.some((field) => card.value[field] !== afterEvent[field]);
  return hasMoved ? 'updated' : 'pending';
}

export const agendaChanges = (
  pending: readonly B2AgendaPending[] | undefined,
  proposal: B2Proposal | null = null,
): AgendaChange[] => pending?.map((entry) => ({ ...entry, status: statusOf(entry, proposal) })) ?? [];
