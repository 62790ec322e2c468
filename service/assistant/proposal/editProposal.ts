import { z } from 'zod';
import {
  assistantScheduleRecordSchema,
  type B2Change,
  type B2Conversation,
  type B2CustomerSnapshot,
  b2CustomerSnapshotSchema,
  b2FollowUpSchema,
  candidateOperationSchema,
  syncDaySchema,
  syncIdSchema,
} from '@/data/schemas';
import { ServiceError } from '../../calls/serviceError';
import type { AssistantContext } from '../assistantContext';
import { requireConversation, storeConversation } from '../conversation/conversations';
import { readShownSchedule, type ShownSchedule } from '../schedule/shownSchedule';
import { editItem } from './editItem';
import { linkedTo } from './linkedReminders';
import { renewProposal } from './renewProposal';
import { targetedChange } from './targetedChange';

const MOST_LINKED = 20;

/** One change of a proposal, and what its editor has made of it. */
export const proposalEditSchema = z.object({
  conversationId: syncIdSchema,
  version: z.int(),
  changeId: syncIdSchema,
  event: assistantScheduleRecordSchema.optional(),
  linkedEvents: z.array(assistantScheduleRecordSchema).max(MOST_LINKED).optional(),
  day: syncDaySchema.optional(),
  customer: b2CustomerSnapshotSchema.optional(),
  followUp: b2FollowUpSchema.optional(),
  candidate: candidateOperationSchema.optional(),
});
type ProposalEdit = z.infer<typeof proposalEditSchema>;

/** The changes with a customer's corrected values; notes on the customer name them, too. */
const withCustomer = (
  changes: readonly B2Change[],
  changeId: string,
  customer: B2CustomerSnapshot,
): B2Change[] => {
  const id = changes.find((change) => change.id === changeId)?.afterCustomer?.id;
  return changes.map((change) => {
    if (change.id === changeId) return { ...change, afterCustomer: { ...customer, id: id ?? customer.id } };
    const { followUp } = change;
    return followUp && followUp.customerId === id
      ? { ...change, followUp: { ...followUp, customerName: customer.name } }
      : change;
  });
};

/** The one change, and those shown under it, as they are after the edit. */
function editChange(
  change: B2Change,
  linked: readonly B2Change[],
  { event, linkedEvents, day, followUp, candidate }: ProposalEdit,
  schedule: ShownSchedule,
): B2Change[] {
  if (event) return editItem(change, linked, event, linkedEvents);
  if (day && change.afterDay) {
    const { id, revision } = change.afterDay;
    return [{ ...change, afterDay: { ...day, id, revision } }];
  }
  if (followUp && change.followUp) {
    const { id, customerId, customerName } = change.followUp;
    return [{ ...change, followUp: { ...followUp, id, customerId, customerName } }];
  }
  if (candidate && change.candidate) {
    const { operationId, action, targetOptions } = change.candidate;
    return [targetedChange({ ...candidate, operationId, action, targetOptions }, schedule), ...linked];
  }
  throw new ServiceError(400, 'INVALID_INPUT');
}

/** Takes a correction of a proposed change in. What earlier turns show of it stays as it was said. */
export function editProposal(context: AssistantContext, edit: ProposalEdit): B2Conversation {
  const { conversation, offers } = requireConversation(context, edit.conversationId);
  const { proposal } = conversation;
  const change = proposal?.changes.find(({ id }) => id === edit.changeId);
  if (!proposal || !change || proposal.version !== edit.version) {
    throw new ServiceError(409, 'AI_PROPOSAL_STALE');
  }
  const schedule = readShownSchedule(context);
  const linked = linkedTo(change, proposal.changes);
  const changes =
    edit.customer && change.afterCustomer
      ? withCustomer(proposal.changes, change.id, edit.customer)
      : proposal.changes.flatMap((other) => {
          if (other === change) return editChange(change, linked, edit, schedule);
          return linked.includes(other) ? [] : [other];
        });
  const renewed = renewProposal(context, proposal, changes, schedule);
  return storeConversation(context, { conversation: { ...conversation, proposal: renewed }, offers });
}
