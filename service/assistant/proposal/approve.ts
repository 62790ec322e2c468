import { randomUUID } from 'node:crypto';
import { overlappingTargets, scheduleSnapshotFingerprint, stableStringify } from '@/core';
import type { B2Approval, B2Change, B2Execution, B2Proposal } from '@/data/schemas';
import type { RefusalCode } from '@/data/schemas/refusals';
import { ServiceError } from '../../calls/serviceError';
import type { AssistantContext } from '../assistantContext';
import { assistantExpiry, requireConversation } from '../conversation/conversations';
import { readShownSchedule, type ShownSchedule } from '../schedule/shownSchedule';
import { storeApproval } from './approvals';
import { expectedRecords } from './expectedRecords';
import { operationsOf, targetsOf } from './operations';
import { problemOf } from './tryChanges';

const refuse = (code: RefusalCode): never => {
  throw new ServiceError(409, code);
};

function selectChanges({ changes }: B2Proposal, selected: readonly string[]): B2Change[] {
  const ids = new Set(selected);
  const chosen = changes.filter(({ id }) => ids.has(id));
  if (chosen.length < ids.size || chosen.some(({ blocked }) => blocked)) refuse('AI_SELECTION_INVALID');
  const needed = chosen.flatMap(({ linkedTo = [], requires = [] }) => [linkedTo, requires].flat());
  if (!needed.every((id) => ids.has(id))) refuse('AI_DEPENDENCY_REQUIRED');
  return chosen;
}

/** An event can't be changed in one go with a reminder of its own that is changed by itself. */
function requireApart(chosen: readonly B2Change[]): void {
  const targets = targetsOf(chosen);
  const items = new Set(targets.map(({ itemId }) => itemId));
  const isTwofold = chosen.some(
    ({ target, beforeEvent }) => target && items.has(beforeEvent?.linkedEventId ?? ''),
  );
  if (isTwofold || overlappingTargets(targets)) refuse('AI_SELECTION_CONFLICT');
}

/** Whether the changes still rest on what the user's devices show, as far as is known here. */
function isCurrent(chosen: readonly B2Change[], proposal: B2Proposal, schedule: ShownSchedule): boolean {
  const { expectedEvents, expectedDays, categories } = proposal;
  const { epoch } = schedule;
  const reviewed = expectedRecords(chosen, { epoch, events: expectedEvents, days: expectedDays, categories });
  const newest = expectedRecords(chosen, schedule);
  return (
    scheduleSnapshotFingerprint(reviewed.expectedEvents) ===
      scheduleSnapshotFingerprint(newest.expectedEvents) &&
    stableStringify(reviewed.expectedDays) === stableStringify(newest.expectedDays)
  );
}

/** Hands the changes that the user has selected and checked to one device, which applies them once. */
export function approve(context: AssistantContext, approval: B2Approval): B2Execution {
  const { conversationId, proposalId, version, deviceId, timeZone, selected, checks } = approval;
  const { proposal } = requireConversation(context, conversationId).conversation;
  if (!proposal || proposal.id !== proposalId || proposal.version !== version) {
    return refuse('AI_PROPOSAL_STALE');
  }
  const schedule = readShownSchedule(context);
  if (proposal.epoch !== schedule.epoch) refuse('EPOCH_CHANGED');
  const chosen = selectChanges(proposal, selected);
  requireApart(chosen);
  const isChecked = (change: B2Change): boolean =>
    change.checks.every((check) => checks[change.id]?.includes(check));
  if (!chosen.every(isChecked)) refuse('AI_REQUIRED_CHECKS');
  // What has changed meanwhile is for the device to refuse: it then gets the renewed proposal.
  if (isCurrent(chosen, proposal, schedule) && problemOf(chosen, schedule) !== null) {
    refuse('AI_SELECTION_CONFLICT');
  }

  const execution: B2Execution = {
    executionId: randomUUID(),
    approvalId: randomUUID(),
    timeZone,
    proposalId,
    version,
    ownerId: context.userId,
    epoch: schedule.epoch,
    deviceId,
    expiresAt: assistantExpiry(context.now),
    ...operationsOf(chosen),
    expectedEvents: proposal.expectedEvents,
    expectedDays: proposal.expectedDays,
  };
  const { approvalId: id } = execution;
  storeApproval(context, { id, conversationId, state: 'open', execution, changes: chosen });
  return execution;
}
