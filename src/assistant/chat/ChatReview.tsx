import { useState } from 'react';
import type { AssistantScheduleRecord, B2Change, B2Proposal, B2Target } from '@/data/schemas';
import { usePreferences } from '@/preferences';
import { SheetPresence } from '@/ui';
import type { ProposalPatch } from '../conversation/conversationState';
import type { ConversationHolder } from '../conversation/useConversation';
import type { ExecutionOutcome } from '../execution/executions';
import { CustomerChangeEditor } from '../review/editors/CustomerChangeEditor';
import { ProposalEditor } from '../review/editors/ProposalEditor';
import { TargetPicker } from '../review/editors/TargetPicker';
import { ProposalReview } from '../review/ProposalReview';
import { includedChanges, type ReviewState } from '../reviewState/reviewState';

type ProposalReviewState = ReviewState & { proposal: B2Proposal };

export const isReviewable = (review: ReviewState): review is ProposalReviewState => review.proposal !== null;

interface ChatReviewProps {
  conversation: ConversationHolder;
  review: ProposalReviewState;
  onReview: (review: ReviewState) => void;
  busy: boolean;
  onClose: () => void;
}

/** The events that a count day can belong to: saved ones, and those that the same proposal makes. */
const linkableEvents = ({ expectedEvents, changes }: B2Proposal): AssistantScheduleRecord[] => [
  ...expectedEvents,
  ...changes.flatMap(({ kind, action, afterEvent }) =>
    kind === 'event' && action === 'create' && afterEvent ? afterEvent : [],
  ),
];

const remindersOf = ({ changes }: B2Proposal, { id }: B2Change): AssistantScheduleRecord[] =>
  changes.flatMap(({ linkedTo, afterEvent }) => (linkedTo === id && afterEvent ? afterEvent : []));

/** The review of the current proposal, with the editors that correct it. */
export const ChatReview = ({ conversation, review, onReview, busy, onClose }: ChatReviewProps) => {
  const { zone } = usePreferences();
  const [editing, setEditing] = useState<B2Change | null>(null);
  const [picking, setPicking] = useState<B2Change | null>(null);
  const { proposal } = review;

  const correct = (change: B2Change) => (patch: ProposalPatch) =>
    conversation.updateProposal(change.id, patch, zone);
  const aim = (change: B2Change) => async (target: B2Target) => {
    if (change.candidate) await correct(change)({ candidate: { ...change.candidate, target } });
  };
  /** A saved selection closes the review; what went wrong stands in it. */
  const settle = (saving: Promise<ExecutionOutcome | undefined>) =>
    void saving.then(
      (outcome) => {
        if (outcome && !outcome.reviewRequired) onClose();
      },
      () => undefined,
    );

  return (
    <ProposalReview
      review={review}
      onReview={onReview}
      onClose={onClose}
      onEdit={setEditing}
      onTarget={setPicking}
      onApply={() =>
        settle(
          conversation.apply(
            includedChanges(review).map(({ id }) => id),
            review.checks,
          ),
        )
      }
      onResume={() => settle(conversation.resume())}
      busy={busy}
      error={conversation.state.error}
      pendingExecution={conversation.pendingExecution}
      overlays={
        <>
          <SheetPresence value={editing}>
            {(change) =>
              change.kind === 'customer' || change.kind === 'followUp' ? (
                <CustomerChangeEditor
                  change={change}
                  busy={busy}
                  onSave={correct(change)}
                  onClose={() => setEditing(null)}
                />
              ) : (
                <ProposalEditor
                  change={change}
                  busy={busy}
                  linkedEvents={remindersOf(proposal, change)}
                  availableEvents={linkableEvents(proposal)}
                  newCustomers={proposal.changes.flatMap(({ afterCustomer }) => afterCustomer ?? [])}
                  onSave={correct(change)}
                  onClose={() => setEditing(null)}
                />
              )
            }
          </SheetPresence>
          <SheetPresence value={picking}>
            {(change) => (
              <TargetPicker
                change={change}
                proposal={proposal}
                busy={busy}
                onSave={aim(change)}
                onClose={() => setPicking(null)}
              />
            )}
          </SheetPresence>
        </>
      }
    />
  );
};
