import { describe, expect, it } from 'vitest';
import type { OperationPlan } from '@/core';
import { event } from '@/core/testItems';
import { t } from '@/i18n';
import { type ExecutionReceipt, executeEnvelope, readExecutionReceipts } from './executionReceipts';
import { isStaleChange, staleChange } from './staleChange';

const plan = (...titles: string[]): OperationPlan => ({
  executionId: 'execution',
  planId: 'plan',
  version: 1,
  operations: titles.map((title, index) => ({
    id: `add-${index}`,
    action: 'create',
    after: event({ id: `item-${index}`, title }),
  })),
  expected: [],
});

describe('executeEnvelope', () => {
  it('applies a plan once and refuses another under its id', () => {
    const { state, receipt, replayed } = executeEnvelope(
      { events: [event()], receipts: [] },
      plan('一', '二'),
    );
    expect(replayed).toBe(false);
    expect(receipt.operationIds).toEqual(['add-0', 'add-1']);
    expect(state).toMatchObject({ events: { length: 3 }, receipts: [receipt], notificationsPending: true });

    expect(executeEnvelope(state, plan('一', '二'))).toEqual({ state, receipt, replayed: true });
    expect(() => executeEnvelope(state, plan('一', '三'))).toThrow(t('data.execution.planMismatch'));
  });

  it('does not grow with every plan of many years, and still knows the last ones', () => {
    const plans = Array.from({ length: 300 }, (_, index) => ({
      ...plan('一'),
      executionId: `execution-${index}`,
    }));
    let receipts: ExecutionReceipt[] = [];
    for (const next of plans) ({ receipts } = executeEnvelope({ events: [], receipts }, next).state);
    expect(receipts.length).toBeLessThan(50);
    for (const last of plans.slice(-5)) {
      expect(executeEnvelope({ events: [], receipts }, last).replayed).toBe(true);
    }
  });
});

describe('readExecutionReceipts', () => {
  const receipt = {
    executionId: 'execution',
    fingerprint: '{}',
    planId: 'plan',
    version: 1,
    operationIds: ['add'],
    completedAt: '2026-01-05T08:00:00.000Z',
  };

  it.each([
    [[{ ...receipt, version: 0 }]],
    [[{ ...receipt, executionId: '' }]],
    [[{ ...receipt, completedAt: 'yesterday' }]],
    [[receipt, receipt]],
  ])('refuses %j', (stored) => {
    expect(readExecutionReceipts([receipt])).toEqual([receipt]);
    expect(() => readExecutionReceipts(stored)).toThrow('Saved execution records could not be read.');
  });
});

describe('isStaleChange', () => {
  it.each([
    [staleChange('日程已更改'), true],
    [new Error('This item changed while you were editing. Reopen it before saving.'), true],
    [new Error('A selected item no longer exists.'), true],
    [new Error('Invalid saved schedule.'), false],
    ['This item changed.', false],
  ])('tells %s: %s', (error, expected) => {
    expect(isStaleChange(error)).toBe(expected);
  });
});
