import { overlappingTargets, stableStringify } from '@/core';
import type { B2Change, B2Proposal } from '@/data/schemas';
import { t } from '@/i18n';

/** What the user has chosen of a proposal, and which of its checks are ticked. */
export interface ReviewState {
  proposal: B2Proposal | null;
  /** Whether a change is included, by its id; one without an entry is not. */
  selected: Readonly<Record<string, boolean>>;
  /** The ticked checks of a change, by its id. */
  checks: Readonly<Record<string, readonly string[]>>;
}

export const emptyReview: ReviewState = { proposal: null, selected: {}, checks: {} };

/** Checks that are named after another field than the one they confirm. */
export const CHECK_FIELD_ALIASES: Readonly<Record<string, string>> = {
  durationMinutes: 'duration',
  repeatRule: 'repeat',
  repeatFrequency: 'repeat',
  repeatUntil: 'repeat',
  colorPresetId: 'colorId',
};

/** What a check confirms, as a text to compare. */
function confirmedValue(change: B2Change, check: string): string {
  const { beforeEvent, afterEvent, beforeDay, afterDay, target } = change;
  if (check === 'reviewChanges' || check === 'deleteConsequences') {
    return stableStringify([beforeEvent, afterEvent, beforeDay, afterDay, target]);
  }
  const after = afterEvent ?? afterDay;
  const field = Object.hasOwn(CHECK_FIELD_ALIASES, check) ? CHECK_FIELD_ALIASES[check] : check;
  return stableStringify(after && field ? Reflect.get(after, field) : undefined);
}

/** The ticks that still confirm what they did in the earlier version. */
const keptChecks = (earlier: B2Change, ticked: readonly string[], change: B2Change): string[] =>
  stableStringify(earlier.target) === stableStringify(change.target)
    ? change.checks.filter(
        (check) => ticked.includes(check) && confirmedValue(earlier, check) === confirmedValue(change, check),
      )
    : [];

/** The user's choice carried over to a new version of the proposal. What is new is included. */
export function reconcileReview(previous: ReviewState, proposal: B2Proposal | null): ReviewState {
  if (!proposal) return emptyReview;
  const possible = new Set(proposal.changes.flatMap(({ id, blocked }) => (blocked ? [] : id)));
  const earlier = new Map(previous.proposal?.changes.map((change) => [change.id, change]));
  const selected: Record<string, boolean> = {};
  const checks: Record<string, readonly string[]> = {};
  for (const change of proposal.changes) {
    const { id, linkedTo = id, requires = id } = change;
    const known = earlier.get(id);
    const isPossible = [id, linkedTo, requires].every((needed) => possible.has(needed));
    selected[id] = isPossible && (!known || previous.selected[id] === true);
    checks[id] = known ? keptChecks(known, previous.checks[id] ?? [], change) : [];
  }
  return { proposal, selected, checks };
}

/** Includes or leaves out a change together with those that go with it. */
export function toggleReview(review: ReviewState, change: B2Change): ReviewState {
  const changes = review.proposal?.changes ?? [];
  const selected = { ...review.selected, [change.id]: !review.selected[change.id] };
  if (selected[change.id]) {
    const parent = changes.find(({ id }) => id === change.linkedTo);
    if (change.linkedTo) selected[change.linkedTo] = true;
    for (const { id } of changes) {
      if (id === change.requires || id === parent?.requires) selected[id] = true;
    }
  } else {
    const left = new Set([change.id]);
    for (const { id, requires } of changes) if (requires === change.id) left.add(id);
    for (const { id, linkedTo } of changes) {
      if (left.has(id) || (linkedTo !== undefined && left.has(linkedTo))) selected[id] = false;
    }
  }
  return { ...review, selected };
}

/** Ticks or unticks one check. */
export function checkReview(review: ReviewState, changeId: string, check: string): ReviewState {
  const ticked = review.checks[changeId] ?? [];
  const next = ticked.includes(check) ? ticked.filter((name) => name !== check) : [...ticked, check];
  return { ...review, checks: { ...review.checks, [changeId]: next } };
}

export const includedChanges = ({ proposal, selected }: ReviewState): B2Change[] =>
  proposal?.changes.filter(({ id }) => selected[id]) ?? [];

/** Why the included changes can't be saved together; empty when they can. */
export function selectionProblem(review: ReviewState): string {
  const included = includedChanges(review);
  const targets = included.flatMap(({ target }) => target ?? []);
  if (overlappingTargets(targets)) return t('ask.review.oneActionPerItem');
  const items = new Set(targets.map(({ itemId }) => itemId));
  const meetsItsEvent = included.some(
    ({ target, beforeEvent }) => target && beforeEvent?.linkedEventId && items.has(beforeEvent.linkedEventId),
  );
  return meetsItsEvent ? t('ask.review.eventOrReminder') : '';
}

/** Whether the included changes may be saved. */
export function reviewReady(review: ReviewState): boolean {
  const included = includedChanges(review);
  return (
    included.length > 0 &&
    selectionProblem(review) === '' &&
    included.every(
      ({ id, blocked, checks }) =>
        !blocked && checks.every((check) => review.checks[id]?.includes(check) ?? false),
    )
  );
}
