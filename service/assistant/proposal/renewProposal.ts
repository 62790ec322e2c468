import { randomUUID } from 'node:crypto';
import type { B2Change, B2Proposal } from '@/data/schemas';
import type { AssistantContext } from '../assistantContext';
import { assistantExpiry } from '../conversation/conversations';
import type { ShownSchedule } from '../schedule/shownSchedule';
import { expectedRecords } from './expectedRecords';
import { rebaseChange } from './rebaseChange';
import { problemOf } from './tryChanges';

/** Whether it says what is to be done; one without an item to act on waits for the user to choose it. */
const isComplete = ({ action, target, beforeDay, afterDay, afterCustomer, followUp }: B2Change): boolean =>
  action === 'create' || Boolean(target ?? beforeDay ?? afterDay ?? afterCustomer ?? followUp);

const judged = (change: B2Change, problem: string | null): B2Change => {
  if (problem !== null) return { ...change, blocked: true, issues: [problem] };
  return change.blocked ? { ...change, blocked: false, issues: [] } : change;
};

/** The changes, blocked where a device would refuse them. */
function judgeChanges(changes: readonly B2Change[], schedule: ShownSchedule): B2Change[] {
  // Nearly always all of them are fine together.
  if (problemOf(changes.filter(isComplete), schedule) === null) {
    return changes.map((change) => (isComplete(change) ? judged(change, null) : change));
  }
  const parents = new Map(
    changes.flatMap((change) =>
      change.linkedTo || !isComplete(change)
        ? []
        : [[change.id, judged(change, problemOf([change], schedule))] as const],
    ),
  );
  return changes.map((change) => {
    const parent = change.linkedTo ? parents.get(change.linkedTo) : undefined;
    if (!parent) return parents.get(change.id) ?? change;
    return parent.blocked ? change : judged(change, problemOf([parent, change], schedule));
  });
}

/**
 * The next version of a proposal, with these changes over the newest data; none when no change is left. Nothing that a
 * device shows may have changed unnoticed between what the user reviews and what is saved.
 */
export function renewProposal(
  { userId, now }: AssistantContext,
  proposal: B2Proposal | null,
  changes: readonly B2Change[],
  schedule: ShownSchedule,
): B2Proposal | null {
  if (changes.length === 0) return null;
  const renewed = judgeChanges(
    changes.map((change) => rebaseChange(change, schedule)),
    schedule,
  );
  return {
    id: proposal?.id ?? randomUUID(),
    version: (proposal?.version ?? 0) + 1,
    ownerId: userId,
    epoch: schedule.epoch,
    changes: renewed,
    ...expectedRecords(renewed, schedule),
    questions: [],
    expiresAt: assistantExpiry(now),
    manualFields: {},
  };
}
