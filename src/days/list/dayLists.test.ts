import { describe, expect, it } from 'vitest';
import type { MatterDay } from '@/core';
import { day } from '@/core/testItems';
import { listFor } from './listFor';
import { createListPreference } from './listPreference';
import { listRows, rowLayout } from './listRows';

const today = '2026-03-20';
const days = [
  day({ id: 'ended', title: '考试', targetDate: '2026-03-19' }),
  day({ id: 'yearly', title: '生日', targetDate: '2020-03-19', repeat: 'yearly' }),
  day({ id: 'since', title: '跑步', targetDate: '2026-03-01', count: 'since', note: '每天五公里' }),
  day({ id: 'pinned', title: '旅行', targetDate: '2026-01-01', pinned: true }),
  day({ id: 'away', title: '搬家', archived: true }),
];
const options = { search: '', filter: 'all', sort: 'nearest', today } as const;
const ids = (list: readonly MatterDay[]) => list.map(({ id }) => id);

describe('the list of days', () => {
  it('puts pinned days first and past ones last; who repeats or counts up never ends', () => {
    const { pinned, active, ended } = listFor(days, false, options);
    expect([ids(pinned), ids(active), ids(ended)]).toEqual([['pinned'], ['since', 'yearly'], ['ended']]);
  });

  it.each([
    ['a filter', { filter: 'since' }, ['since']],
    ['a word of a note', { search: '公里' }, ['since']],
    ['pinyin', { search: 'sr' }, ['yearly']],
  ] as const)('is narrowed by %s', (_, values, expected) => {
    expect(ids(listFor(days, false, { ...options, ...values }).visible)).toEqual(expected);
  });

  it('has an archive that knows no filter', () => {
    expect(ids(listFor(days, true, { ...options, filter: 'since' }).active)).toEqual(['away']);
  });

  it('knows where each row lies', () => {
    const rows = listRows(listFor(days, false, options));
    const offsets = rows.map((_, index) => rowLayout(rows, index, { start: 5, day: 100, label: 40 }).offset);
    expect(offsets).toEqual([5, 105, 205, 245]);
  });
});

describe('the list setting', () => {
  const stored = (text: string | null) => {
    const written: string[] = [];
    const keyValue = {
      getItem: async () => text,
      setItem: async (_: string, value: string) => void written.push(value),
    };
    return { preference: createListPreference(keyValue, () => undefined), written };
  };

  it.each([
    ['{"filter":"since","sort":"by mood"}', { filter: 'since', sort: 'nearest' }],
    ['{"filter":7,"sort":"name-asc"}', { filter: 'all', sort: 'name-asc' }],
    ['not JSON', { filter: 'all', sort: 'nearest' }],
    [null, { filter: 'all', sort: 'nearest' }],
  ])('takes what it can use of %s', async (text, expected) => {
    const { preference } = stored(text);
    await preference.load();
    expect(preference.snapshot()).toEqual(expected);
  });

  it('does not undo what the user chose before it was read', async () => {
    const { preference, written } = stored('{"filter":"since","sort":"name-asc"}');
    const loaded = preference.load();
    preference.choose({ filter: 'to' });
    await loaded;
    await preference.drained();
    expect(preference.snapshot()).toEqual({ filter: 'to', sort: 'nearest' });
    expect(written).toEqual(['{"filter":"to","sort":"nearest"}']);
  });
});
