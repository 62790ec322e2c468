import type { B2Block, B2ChoiceOption, B2Proposal, B2Slot } from '@/data/schemas';
import { AgendaBlock } from '../blocks/agenda/AgendaBlock';
import { SavedAlarmStatus } from '../blocks/alarms/SavedAlarmStatus';
import { ItemsBlock } from '../blocks/cards/ItemsBlock';
import { ChangesBlock } from '../blocks/changes/ChangesBlock';
import { ChoiceBlock } from '../blocks/choice/ChoiceBlock';
import { CustomersBlock } from '../blocks/customers/CustomersBlock';
import { FreeBlock } from '../blocks/free/FreeBlock';
import { SuggestedBlock } from '../blocks/free/SuggestedBlock';
import { MemoryBlock } from '../blocks/memory/MemoryBlock';
import { SummaryBlock } from '../blocks/summary/SummaryBlock';
import type { OpenCard } from '../presentation/replyTypes';
import { SpokenText } from './SpokenText';

/** What the blocks of a reply can have done. */
export interface ReplyActions {
  onOpen: OpenCard;
  onReview: () => void;
  onShowInSchedule: (items: { id: string; date: string }[]) => void;
  onUndoMemory: (changeId: string) => Promise<unknown>;
}

interface ReplyBlockProps {
  block: B2Block;
  actions: ReplyActions;
  proposal: B2Proposal | null;
  /** The user may answer this reply's question. */
  active: boolean;
  /** No memory may be undone now. */
  locked: boolean;
  /** The option that is on its way as the answer. */
  sending?: string;
  onChoose: (option: B2ChoiceOption) => void;
  /** The times that the reply offers. */
  slots: readonly B2Slot[];
  language: string;
  /** The reply tells what was saved. */
  saved: boolean;
}

export const ReplyBlock = (props: ReplyBlockProps) => {
  const { block, actions, proposal } = props;
  switch (block.type) {
    case 'text':
      return <SpokenText text={block.text} />;
    case 'items':
      return (
        <>
          <ItemsBlock block={block} onOpen={actions.onOpen} />
          {props.saved && <SavedAlarmStatus cards={block.cards} />}
        </>
      );
    case 'agenda':
      return <AgendaBlock block={block} onOpen={actions.onOpen} proposal={proposal} slots={props.slots} />;
    case 'free':
      return <FreeBlock block={block} language={props.language} />;
    case 'suggested':
      return <SuggestedBlock block={block} />;
    case 'summary':
      return <SummaryBlock block={block} />;
    case 'choice':
      return (
        <ChoiceBlock
          block={block}
          active={props.active}
          sending={props.sending}
          onSend={props.onChoose}
          onOpen={actions.onOpen}
        />
      );
    case 'changes':
      return (
        <ChangesBlock
          block={block}
          proposal={proposal}
          onReview={actions.onReview}
          onShowInSchedule={actions.onShowInSchedule}
        />
      );
    case 'customers':
      return <CustomersBlock cards={block.cards} />;
    case 'memory':
      return <MemoryBlock block={block} onUndo={actions.onUndoMemory} disabled={props.locked} />;
  }
};
