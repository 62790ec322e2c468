import { expect, it } from 'vitest';
import type { z } from 'zod';
import { syncBatchSchema, syncChangeSchema } from '.';
import { category, day, item } from './testRecords';

const event = {
  ...item,
  repeat: {
    frequency: 'weekly',
    weekdays: [1, 3],
    weekdayTimes: [{ weekday: 3, startMinute: 600, duration: 30 }],
    windowStart: { date: '2026-03-10', keys: ['2026-03-11'] },
    until: '2026-12-31',
  },
  exceptions: { '2026-03-11': { done: '2026-03-11T01:00:00Z', patch: { title: '复诊', categoryId: null } } },
};

const change = (kind: string, value: { id: string }) => ({
  kind,
  entityId: value.id,
  revision: 1,
  serverUpdatedAt: '2026-03-01T00:00:00Z',
  entity: { kind, value },
  operationId: 'operation',
});

const operation = {
  operationId: 'operation',
  entityId: 'category',
  kind: 'category',
  action: 'upsert',
  entity: { kind: 'category', value: { ...category, name: ' 工作 ' } },
  baseRevision: 0,
  predecessorId: null,
  deviceSequence: 1,
  clientModifiedAt: '2026-03-01T00:00:00Z',
};

const odd = [
  undefined,
  null,
  '',
  'x',
  '__proto__',
  '2026-02-30',
  -1,
  0.5,
  1e6,
  Number.NaN,
  true,
  [],
  [[]],
  {},
  { x: 1 },
];

/** The value itself, and copies of it that differ in one place. */
const variants = (value: unknown): unknown[] => {
  if (typeof value !== 'object' || value === null) return [value, ...odd];
  const copies = Object.entries(value).flatMap(([key, field]) =>
    variants(field).map((variant) =>
      Object.assign(Array.isArray(value) ? [...value] : { ...value }, { [key]: variant }),
    ),
  );
  const grown = Array.isArray(value) ? [...value, ...value] : { ...value, unknown: null };
  return [value, grown, ...odd, ...copies];
};

it.each<[string, z.ZodType, unknown]>([
  ['an event', syncChangeSchema, change('event', event)],
  ['a day', syncChangeSchema, change('day', day)],
  ['a batch', syncBatchSchema, { batchId: 'batch', operations: [operation] }],
])('judges %s in all its variants as the plain schema does', (_, schema, value) => {
  const plain = schema.clone();
  expect(schema.safeParse(value).success).toBe(true);
  for (const variant of variants(value)) {
    const { data, error } = schema.safeParse(variant);
    const expected = plain.safeParse(variant, { jitless: true });
    expect([data, error?.issues], JSON.stringify(variant)).toStrictEqual([
      expected.data,
      expected.error?.issues,
    ]);
  }
});
