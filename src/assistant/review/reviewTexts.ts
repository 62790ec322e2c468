import type { B2Change } from '@/data/schemas';
import { type TextKey, t } from '@/i18n';
import { includedChanges, type ReviewState } from '../reviewState/reviewState';
import { afterOf, recordOf, reviewFieldLabel } from './content/changedFields';

const KINDS: readonly [key: TextKey, kinds: readonly B2Change['kind'][]][] = [
  ['zolvi.review.captionSchedule', ['event', 'reminder']],
  ['zolvi.review.captionCustomers', ['customer']],
  ['zolvi.review.captionFollowUps', ['followUp']],
];

/** How much is selected, and of what. */
export function reviewCaption(review: ReviewState): string {
  const included = includedChanges(review);
  if (included.length === 0) return t('ask.review.selectToContinue');
  const parts = KINDS.flatMap(([key, kinds]) => {
    const count = included.filter(({ kind }) => kinds.includes(kind)).length;
    return count > 0 ? t(key, { count }) : [];
  });
  return t('zolvi.review.caption', { selected: included.length, parts: parts.join('，') });
}

/** What the main button will do. */
export function applyLabel(review: ReviewState): string {
  const included = includedChanges(review);
  if (included.length === 0) return t('ask.review.selectChanges');
  const isAll = (action: B2Change['action']) => included.every((change) => change.action === action);
  const action = isAll('create') ? 'add' : isAll('delete') ? 'delete' : 'confirm';
  return t('ask.review.apply', { action, count: included.length });
}

const wholeChecks = ['reviewChanges', 'deleteConsequences'] as const;

const isFieldCheck = (check: string): boolean => !wholeChecks.some((whole) => whole === check);

/** What was guessed of the included creations: all of it can be confirmed at once. */
const guesses = (review: ReviewState): B2Change[] =>
  includedChanges(review).filter(
    ({ action, blocked, checks }) => action === 'create' && !blocked && checks.some(isFieldCheck),
  );

export const offersCheckAll = (review: ReviewState): boolean => guesses(review).length > 0;

/** Whether anything is left to confirm at once. */
export const needsCheckAll = (review: ReviewState): boolean =>
  guesses(review).some(({ id, checks }) =>
    checks.some((check) => isFieldCheck(check) && !review.checks[id]?.includes(check)),
  );

export function checkAll(review: ReviewState): ReviewState {
  const checks = { ...review.checks };
  for (const change of guesses(review)) {
    checks[change.id] = [...new Set([...(checks[change.id] ?? []), ...change.checks.filter(isFieldCheck)])];
  }
  return { ...review, checks };
}

export function checkText(change: B2Change, check: string): string {
  const whole = wholeChecks.find((name) => name === check);
  if (whole) return t(`ask.review.check.${whole}`);
  const field = reviewFieldLabel(check);
  const title = afterOf(change)?.title;
  return title
    ? t('ask.review.check.field', { title, field })
    : t('ask.review.check.fieldThisItem', { field });
}

/** What including a change is called, spoken. */
export function includeLabel(change: B2Change): string {
  const title = recordOf(change)?.title ?? change.afterCustomer?.name ?? change.followUp?.customerName;
  return title ? t('ask.review.includeA11y', { title }) : t('ask.review.includeChangeA11y');
}

const EDIT_LABELS: Record<B2Change['kind'], TextKey> = {
  customer: 'zolvi.review.editCustomer',
  followUp: 'zolvi.review.editFollowUp',
  day: 'ask.review.edit.day',
  reminder: 'ask.review.edit.reminder',
  event: 'ask.review.edit.event',
};

/** What the button for correcting a change says; null where there is nothing to correct. */
export const editLabel = (change: B2Change): string | null =>
  afterOf(change) || change.afterCustomer || change.followUp ? t(EDIT_LABELS[change.kind]) : null;

/** What the button for aiming a change at another item says; null where it makes an item of its own. */
export function targetLabel({ candidate, action, target }: B2Change): string | null {
  if (!candidate || action === 'create') return null;
  return t(target ? 'ask.review.changeTarget' : 'ask.review.chooseTarget');
}
