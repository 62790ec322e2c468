import { expect, it } from 'vitest';
import { event } from '@/core/testItems';
import type { B2Change } from '@/data/schemas';
import { change, proposal } from '../testRecords';
import {
  checkReview,
  emptyReview,
  reconcileReview,
  reviewReady,
  selectionProblem,
  toggleReview,
} from './reviewState';

const review = (...changes: B2Change[]) => reconcileReview(emptyReview, proposal(changes));
const included = ({ selected }: ReturnType<typeof review>) =>
  Object.keys(selected).filter((id) => selected[id]);

const customer = change({ id: 'customer', kind: 'customer' });
const visit = change({ id: 'visit', requires: 'customer' });
const alert = change({ id: 'alert', kind: 'reminder', linkedTo: 'visit' });

it('includes what is new and possible, and keeps what was left out', () => {
  const blocked = change({ id: 'blocked', blocked: true });
  const ofBlocked = change({ id: 'ofBlocked', linkedTo: 'blocked' });
  const first = review(customer, visit, alert, blocked, ofBlocked);
  expect(included(first)).toEqual(['customer', 'visit', 'alert']);
  const without = toggleReview(first, alert);
  const next = reconcileReview(without, proposal([customer, visit, alert, change({ id: 'more' })]));
  expect(included(next)).toEqual(['customer', 'visit', 'more']);
  expect(included(reconcileReview(first, proposal([alert])))).toEqual([]);
});

it('takes along what belongs together', () => {
  const all = review(customer, visit, alert);
  const nothing = toggleReview(all, customer);
  expect(included(nothing)).toEqual([]);
  expect(included(toggleReview(nothing, alert))).toEqual(['customer', 'visit', 'alert']);
  expect(included(toggleReview(all, alert))).toEqual(['customer', 'visit']);
});

it('keeps a tick only while it confirms the same thing', () => {
  const target = { itemId: 'event', scope: 'series', occurrenceKey: '2026-01-05' } as const;
  const before = change({
    action: 'update',
    target,
    checks: ['title', 'durationMinutes', 'reviewChanges'],
    afterEvent: event(),
  });
  const ticked = before.checks.reduce((state, check) => checkReview(state, 'change', check), review(before));
  const kept = (values: Partial<B2Change>) =>
    reconcileReview(ticked, proposal([{ ...before, ...values }], { version: 2 })).checks.change;
  expect(kept({})).toEqual(before.checks);
  expect(kept({ afterEvent: event({ title: '周会' }) })).toEqual(['durationMinutes']);
  expect(kept({ afterEvent: event({ duration: 90 }) })).toEqual(['title']);
  expect(kept({ target: { ...target, scope: 'following' } })).toEqual([]);
});

it('is ready when each included change can be saved and is confirmed', () => {
  const open = change({ id: 'open', checks: ['title'] });
  const first = review(customer, open);
  expect([reviewReady(emptyReview), reviewReady(first)]).toEqual([false, false]);
  expect(reviewReady(toggleReview(first, open))).toBe(true);
  const ticked = checkReview(first, 'open', 'title');
  expect(reviewReady(ticked)).toBe(true);
  expect(reviewReady(checkReview(ticked, 'open', 'title'))).toBe(false);
});

it('refuses two actions on one item, and an event with its own reminder', () => {
  const on = (id: string, itemId: string, day: string, scope: 'occurrence' | 'following' = 'occurrence') =>
    change({ id, action: 'delete', target: { itemId, scope, occurrenceKey: `2026-01-0${day}` } });
  expect(selectionProblem(review(on('a', 'event', '5'), on('b', 'event', '6')))).toBe('');
  const following = review(on('a', 'event', '5'), on('b', 'event', '6', 'following'));
  expect(selectionProblem(following)).toBe('同一条日程只能选择一项改动。保存后，再核对其余改动。');
  const linked = { ...on('b', 'alert', '5'), beforeEvent: event({ linkedEventId: 'event' }) };
  const both = review(on('a', 'event', '5'), linked);
  expect(selectionProblem(both)).toContain('事件和其关联提醒不能同时选择');
  expect(reviewReady(both)).toBe(false);
});
