import { expect, it } from 'vitest';
import type { ScheduleItem } from '@/core';
import { event, frozen, reminder } from '@/core/testItems';
import type { EventCategory } from '@/data';
import { categoryChangeOperations } from './categoryChange';
import { activeFilterCount, type ManageFilters, noManageFilters, withRangeEnd } from './manageFilters';
import { type ManageGroupsOptions, manageGroups } from './manageGroups';
import { activeFilters, firstOf, toggledAll } from './manageList';

const today = '2026-03-09';
const zone = 'Asia/Shanghai';
const provenance = { batchId: 'b1', source: 'ai', createdAt: '2026-03-01T00:00:00.000Z' } as const;
const categories: EventCategory[] = [
  { id: 'work', name: '工作', colorId: 'blue', colorMode: 'customizable' },
  { id: 'exam', name: '考试', colorId: 'orange', colorMode: 'fixed' },
];
const weekly = { frequency: 'weekly', interval: 2, weekdays: [5, 1] } as const;

const events: ScheduleItem[] = frozen([
  event({ id: 'old', date: '2026-01-05', title: '复诊', categoryId: 'exam' }),
  event({ id: 'older', date: '2026-01-02', title: '新品培训', provenance, location: '门店' }),
  event({ id: 'next', date: '2026-03-12', title: '王女士', categoryId: 'work', colorId: 'teal' }),
  event({
    id: 'series',
    date: '2025-12-01',
    title: '例会',
    categoryId: 'work',
    repeat: { ...weekly, weekdays: [5, 1] },
  }),
  reminder({ id: 'linked', date: '2026-03-11', linkedEventId: 'next', reminderOffsetMinutes: 1440 }),
  reminder({ id: 'free', date: '2026-03-10', title: '带样品', alarm: true }),
]);

const listed = (options: Partial<ManageGroupsOptions>): string[] =>
  manageGroups(events, {
    query: '',
    kind: 'all',
    filters: noManageFilters,
    today,
    zone,
    categories,
    ...options,
  }).map(({ group, items }) => `${group}: ${items.map(({ id }) => id).join(' ')}`);

const filtered = (filters: Partial<ManageFilters>) => ({ filters: { ...noManageFilters, ...filters } });

it.each<[string, Partial<ManageGroupsOptions>, string[]]>([
  ['all', {}, ['ongoing: series', 'upcoming: free linked next', 'ended: old older']],
  ['one-off events', { kind: 'events' }, ['upcoming: next', 'ended: old older']],
  ['series', { kind: 'series' }, ['ongoing: series']],
  ['reminders', { kind: 'reminders' }, ['upcoming: free linked']],
  ['what the assistant made', filtered({ source: 'ai' }), ['ended: older']],
  ['linked reminders', filtered({ relationship: 'linked' }), ['upcoming: linked']],
  ['free reminders', filtered({ relationship: 'independent' }), ['upcoming: free']],
  [
    'two categories',
    filtered({ categories: ['exam', 'work'] }),
    ['ongoing: series', 'upcoming: next', 'ended: old'],
  ],
  ['a range', filtered({ from: '2026-03-11', to: '2026-03-12' }), ['upcoming: linked next']],
  ['a name by its sound', { query: 'wang' }, ['upcoming: next']],
  ['a category by its name', { query: '工作' }, ['ongoing: series', 'upcoming: next']],
  [
    'exactly some, whatever is searched',
    { only: new Set(['old']), query: '例会', kind: 'series' },
    ['ended: old'],
  ],
])('lists %s', (_, options, groups) => {
  expect(listed(options)).toEqual(groups);
});

it.each([
  ['from', { from: '', to: '2026-03-01' }, '2026-03-05', '2026-03-05', '2026-03-05'],
  ['to', { from: '2026-03-05', to: '' }, '2026-03-01', '2026-03-01', '2026-03-01'],
  ['from', { from: '', to: '2027-06-01' }, '2026-03-01', '2026-03-01', '2027-03-01'],
  ['to', { from: '2026-03-01', to: '' }, '2027-04-05', '2026-04-05', '2027-04-05'],
  ['to', { from: '2026-03-01', to: '' }, '2027-03-01', '2026-03-01', '2027-03-01'],
  ['from', { from: '2026-03-01', to: '2026-03-02' }, '', '', '2026-03-02'],
] as const)('setting %s in %j to "%s" gives "%s" to "%s"', (end, range, value, from, to) => {
  expect(withRangeEnd({ ...noManageFilters, ...range }, end, value)).toMatchObject({ from, to });
});

it('names each filter in force and takes it away alone', () => {
  const filters: ManageFilters = {
    source: 'ai',
    relationship: 'linked',
    categories: ['work', 'gone'],
    from: '2026-03-01',
    to: '',
  };
  const active = activeFilters(filters, categories);
  expect(active.map(({ label }) => label)).toEqual(['由 AI 导入', '关联提醒', '工作', '分类', '3月1日起']);
  expect(active.map(({ rest }) => activeFilterCount(rest))).toEqual([4, 4, 4, 4, 4]);
});

it.each([
  ['work', 'keep', { series: undefined, next: undefined, old: null }],
  ['work', 'default', { series: undefined, next: null, old: null }],
  ['work', 'rose', { series: 'rose', next: 'rose', old: 'rose' }],
  ['exam', 'rose', { series: null, next: null, old: undefined }],
  ['gone', 'rose', { series: undefined, next: undefined, old: undefined }],
] as const)('changes to %s with the colour %s only what differs', (categoryId, color, colors) => {
  const ids = ['series', 'next', 'old', 'free', 'deleted'];
  const operations = categoryChangeOperations(events, ids, categoryId, color, categories);
  const changed = Object.entries(colors).filter(([, colorId]) => colorId !== undefined);
  expect(operations).toMatchObject(
    changed.map(([id, colorId]) => ({
      target: { itemId: id, scope: 'series' },
      after: { id, categoryId, colorId },
    })),
  );
  expect(operations).toHaveLength(changed.length);
});

it('selects all visible items, and leaves the others as they are', () => {
  const visible = events.slice(0, 2);
  const all = toggledAll({ free: true, old: true }, visible);
  expect(all).toEqual({ free: true, old: true, older: true });
  expect(toggledAll(all, visible)).toEqual({ free: true, old: false, older: false });
});

it('draws only the first items of the groups', () => {
  const groups = manageGroups(events, { query: '', kind: 'all', today, zone, categories, ...filtered({}) });
  const drawn = firstOf(groups, 3).map(({ items }) => items.map(({ id }) => id));
  expect(drawn).toEqual([['series'], ['free', 'linked']]);
});
