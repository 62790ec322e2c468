import { expect, it } from 'vitest';
import { applyOperationPlan, type EditScope, type RepeatRule, type ScheduleItem } from '@/core';
import { event, frozen, reminder } from '@/core/testItems';
import { deletionPlan, deletionReview, isReviewed, withOperation } from './bulkPlans';
import { deletionPreview, retargeted } from './deletionPreview';
import { targetInstances, targetScopes } from './operationTargets';

const weekly: RepeatRule = { frequency: 'weekly', interval: 1, weekdays: [1] };
const lesson = event({
  date: '2026-03-09',
  repeat: weekly,
  exceptions: { '2026-03-16': { cancelled: true }, '2026-03-23': { patch: { date: '2026-03-25' } } },
});
const linked = { linkedEventId: lesson.id, repeat: weekly };
const dayBefore = reminder({ ...linked, id: 'day-before', date: '2026-03-08', reminderOffsetMinutes: 1440 });
const atSetTime = reminder({ ...linked, id: 'set-time', date: '2026-03-07', startMinute: 600 });
const other = event({ id: 'other' });
const events: ScheduleItem[] = frozen([lesson, dayBefore, atSetTime, other]);

it.each([
  [lesson, ['2026-03-25', '2026-03-30', '2026-04-06']],
  [dayBefore, ['2026-03-24', '2026-03-29', '2026-04-05']],
  [atSetTime, ['2026-03-23', '2026-03-28', '2026-04-04']],
])('offers the next occurrences of $title ($id)', (item, dates) => {
  const instances = targetInstances(events, item, '2026-03-10');
  expect(instances.slice(0, 3).map(({ actualDate }) => actualDate)).toEqual(dates);
  expect(instances).toHaveLength(7);
});

it('offers one of several times of an event, but not of a reminder that follows it', () => {
  const times = [540, 900].map((startMinute) => ({ id: `at-${startMinute}`, startMinute, duration: 60 }));
  const repeat: RepeatRule = { ...weekly, patterns: [{ id: 'p', recurrence: weekly, times }] };
  expect(targetScopes({ ...lesson, repeat })).toContain('slot');
  expect(targetScopes({ ...dayBefore, repeat })).not.toContain('slot');
  expect(targetScopes(lesson)).not.toContain('slot');
});

const reviewOf = (...selected: ScheduleItem[]) => deletionReview(events, selected);

it.each<[EditScope, string, string[]]>([
  ['series', '2026-03-09', ['day-before 2026-03-08', 'set-time 2026-03-07']],
  ['occurrence', '2026-03-23', ['day-before 2026-03-24', 'set-time 2026-03-23']],
])('tells which reminders go with a deletion of the %s at %s', (scope, key, gone) => {
  const [operation] = reviewOf(lesson).operations;
  const preview = operation && deletionPreview(retargeted(operation, lesson, scope, key), events);
  expect(preview?.error).toBe('');
  expect(preview?.effects.map(({ id, before }) => `${id} ${before?.date}`)).toEqual(gone);
  expect(preview?.effects.every(({ after }) => after === undefined)).toBe(true);
});

it('shows why a deletion that lost its occurrence can’t be confirmed', () => {
  const [operation] = reviewOf(lesson).operations;
  const lost = operation && deletionPreview(retargeted(operation, lesson, 'occurrence', ''), events);
  expect(lost).toMatchObject({ error: expect.stringMatching(/./), effects: [] });
});

it('makes each reviewed deletion once, and a new plan only when the review has changed', () => {
  const review = reviewOf(lesson, dayBefore, other);
  expect(review.operations.map(({ target }) => target?.itemId)).toEqual(['event', 'other']);
  expect(isReviewed(review, { 'delete-event': true })).toBe(false);
  expect(isReviewed(review, { 'delete-event': true, 'delete-other': true })).toBe(true);

  const plan = deletionPlan('manage-1', review);
  expect(deletionPlan('manage-1', review)).toEqual(plan);
  expect(applyOperationPlan(events, plan)).toEqual([]);

  const [first] = review.operations;
  if (!first) throw new Error('Nothing to review.');
  const narrowed = withOperation(review, retargeted(first, lesson, 'occurrence', '2026-03-30'));
  const next = deletionPlan('manage-1', narrowed);
  expect(next.executionId).toBe('manage-1:2');
  const left = applyOperationPlan(events, next);
  expect(left.map(({ id }) => id)).toEqual(['event', 'day-before', 'set-time']);
  expect(left[0]?.exceptions).toHaveProperty('2026-03-30', { cancelled: true });
});
