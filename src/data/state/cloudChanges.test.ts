import { describe, expect, it } from 'vitest';
import { day, event } from '@/core/testItems';
import { readCloudChange } from './cloudChanges';

const { photoUri: _, ...syncDay } = { ...day(), mediaId: null };

const change = (kind: string, value: object, values: object = {}) => ({
  kind,
  entityId: 'id',
  revision: 3,
  serverUpdatedAt: '2026-01-05T08:00:00Z',
  entity: { kind, value: { ...value, id: 'id' } },
  operationId: 'operation',
  ...values,
});

describe('readCloudChange', () => {
  it('reads what a newer version wrote without the parts that are unknown here', () => {
    const newer = { ...syncDay, background: 'aurora', mood: 'calm', photoFrame: undefined };
    expect(readCloudChange(change('day', newer, { origin: 'tablet' }))).toEqual({
      change: change('day', { ...syncDay, background: 'none' }),
    });
    const repeat = { frequency: 'monthly', on: { kind: 'dates', dates: [1], hint: 'first' } };
    expect(readCloudChange(change('event', event({}), {}))).toHaveProperty('change');
    expect(readCloudChange(change('event', { ...event(), repeat }))).toMatchObject({
      change: { entity: { value: { repeat: { on: { kind: 'dates', dates: [1] } } } } },
    });
  });

  it('holds a change that it cannot read, exactly as it was received', () => {
    const raw = change('task', { mood: 'calm' });
    expect(readCloudChange(raw)).toEqual({ held: { key: 'task:id', raw } });
    const odd = change('event', { ...event(), startMinute: 'noon', mood: 'calm' });
    expect(readCloudChange(odd)).toEqual({ held: { key: 'event:id', raw: odd } });
    expect(odd.entity.value).toHaveProperty('mood');
  });

  it.each([
    ['Task', 'id', 1],
    [`a${'b'.repeat(40)}`, 'id', 1],
    ['task', '', 1],
    ['task', 'id', 0],
  ])('finds no entity in kind %j, id %j and revision %j', (kind, entityId, revision) => {
    expect(readCloudChange(change(kind, {}, { entityId, revision }))).toBeNull();
  });
});
