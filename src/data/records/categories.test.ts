import { describe, expect, it } from 'vitest';
import { event } from '@/core/testItems';
import { categorySlug, normalizeCategories, remapEventsForCategories } from './categories';
import { missingCategoriesForPresets, packsOverlap } from './categoryPacks';

const category = (id: string, name: string, values: object = {}) => ({
  id,
  name,
  colorId: 'teal',
  ...values,
});

describe('normalizeCategories', () => {
  it('trims names and lets classes choose their colours', () => {
    const stored = [category('a', ' Class ', { colorMode: 'fixed', order: 3 }), category('b', '工作')];
    expect(normalizeCategories(stored)).toEqual([
      { id: 'a', name: 'Class', colorId: 'teal', colorMode: 'customizable' },
      { id: 'b', name: '工作', colorId: 'teal', colorMode: 'fixed' },
    ]);
  });

  it.each([
    ['text'],
    [[category('a', ' ')]],
    [[category('a', '工作', { colorId: 'ocean' })]],
    [[category('a', '工作', { colorMode: 'free' })]],
    [[category('a', '工作'), category('a', '学习')]],
  ])('refuses %j', (stored) => {
    expect(() => normalizeCategories(stored)).toThrow('Invalid saved categories.');
  });
});

describe('category packs', () => {
  const slugsOf = (...packs: Parameters<typeof missingCategoriesForPresets>[1]) =>
    missingCategoriesForPresets([], packs).map(({ id }) => id);

  it('add a category that two of them share once', () => {
    expect(slugsOf('work', 'study')).toEqual([
      'meeting',
      'focus',
      'urgent',
      'project',
      'class',
      'assignment',
      'exam',
    ]);
    expect(missingCategoriesForPresets(missingCategoriesForPresets([], ['work']), ['work'])).toEqual([]);
    expect(packsOverlap(['personal', 'shift'])).toBe(true);
    expect(packsOverlap(['personal', 'work'])).toBe(false);
  });
});

it('moves items to the new categories of the same names', () => {
  const [old, current] = [
    normalizeCategories([category('a', 'Work'), category('b', '学习')]),
    normalizeCategories([category('c', 'work')]),
  ];
  const exceptions = {
    '2026-01-05': { patch: { categoryId: 'a' } },
    '2026-01-06': { patch: { categoryId: null } },
  };
  const items = [
    event({ categoryId: 'a', exceptions }),
    event({ categoryId: 'b' }),
    event({ categoryId: 'gone' }),
  ];
  const moved = remapEventsForCategories(items, old, current);
  expect(moved.map(({ categoryId }) => categoryId)).toEqual(['c', null, null]);
  expect(moved[0]?.exceptions).toEqual({
    '2026-01-05': { patch: { categoryId: 'c' } },
    '2026-01-06': { patch: { categoryId: null } },
  });
  expect(moved[1]).not.toHaveProperty('exceptions');
});

it('makes slugs of names', () => {
  expect(categorySlug('  Client & Team  ')).toBe('client-team');
});
