import type { B2ChoiceOption, B2Proposal, B2Turn } from '@/data/schemas';
import type { ReplyActions } from './ReplyBlock';
import type { ReadingPosition } from './reading/readingPosition';
import { AssistantTurn, UserTurn } from './Turns';

/** An answer that was given on this screen. */
export interface ChosenOption {
  turnId: string;
  optionId: string;
}

export interface ChatTurnsProps {
  turns: readonly B2Turn[];
  proposal: B2Proposal | null;
  actions: ReplyActions;
  /** The reply whose question can be answered now. */
  askingId?: string;
  busy: boolean;
  chosen: ChosenOption | null;
  onChoose: (turnId: string, option: B2ChoiceOption) => void;
  onLayout: ReadingPosition['onTurnLayout'];
}

const remembers = ({ blocks }: B2Turn): boolean => blocks.some(({ type }) => type === 'memory');

/** All that was said; a turn is drawn again only when something of its own has changed. */
export const ChatTurns = ({ turns, askingId, busy, chosen, ...shared }: ChatTurnsProps) =>
  turns.map((turn) =>
    turn.role === 'user' ? (
      <UserTurn key={turn.id} turn={turn} onLayout={shared.onLayout} />
    ) : (
      <AssistantTurn
        key={turn.id}
        turn={turn}
        {...shared}
        active={turn.id === askingId}
        locked={busy && remembers(turn)}
        sending={chosen?.turnId === turn.id ? chosen.optionId : undefined}
      />
    ),
  );
