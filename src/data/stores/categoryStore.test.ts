/*
 * Runs the category store and `itemColors` against a test repository whose reads can be made to
 * fail. `started` waits until the store is ready and returns its commands; the tests then compare
 * what the commands return, what the view shows and what the repository holds. Ids are counted, so
 * a result also tells how many were created before it.
 */
import { describe, expect, it } from 'vitest';
import { event } from '@/core/testItems';
import { t } from '@/i18n';
import { categoryColorPresets, uncategorizedColors } from '@/theme';
import type { EventCategory } from '../records/categories';
import type { LocalState } from '../state/localState';
import { itemColors } from './categoryColors';
import { createCategoryStore } from './categoryStore';
import { shows, testRepository } from './testRepository';

const work: EventCategory = { id: 'work', name: 'Team Work', colorId: 'teal', colorMode: 'fixed' };

const started = async (values: Partial<LocalState> = {}) => {
  const { repository, fail } = testRepository({
    initialized: { events: true, categories: true },
    categories: [work],
    ...values,
  });
  let lastId = 0;
  const store = createCategoryStore(repository, () => `new-${lastId++}`, true);
  store.start();
  await shows(store, ({ ready }) => ready);
  // These commands stay usable after later views, because they check readiness on the current view
  // and not on the one they were taken from.
  return { repository, fail, store, commands: store.snapshot() };
};

describe('the category store', () => {
  it('starts with the older categories only on a device in use', async () => {
    // With `initialized.categories` false, the load falls back on the store's own initial list,
    // which depends on the last argument of `createCategoryStore`.
    const unused = { initialized: { events: false, categories: false }, categories: [] };
    const { store } = await started(unused);
    expect(store.snapshot().categories.map(({ id }) => id)).toEqual(['class', 'personal', 'meeting', 'exam']);
    const { repository } = testRepository(unused);
    expect(createCategoryStore(repository, () => '', false).snapshot().categories).toEqual([]);
  });

  it('gives each name to one category', async () => {
    const { store, commands } = await started();
    // Trimming, inner spaces and case make no difference, so this is the stored "Team Work" again.
    expect(await commands.addCategory('  team   work ', 'rose')).toBeNull();
    expect(await commands.addCategory(' ', 'rose')).toBeNull();
    // Both start before either has ended; the second finds the first one's name already stored.
    const both = await Promise.all([
      commands.addCategory(' 学习 ', 'rose'),
      commands.addCategory('学习', 'sky'),
    ]);
    // The id is `new-0` although two adds failed earlier, since an id is only made once the name
    // has passed.
    expect(both).toEqual([{ id: 'new-0', name: '学习', colorId: 'rose', colorMode: 'fixed' }, null]);
    expect(await commands.updateCategory('new-0', { name: 'TEAM WORK' })).toBe(false);
    // A category's own name doesn't count as taken, so its case may change.
    expect(await commands.updateCategory('work', { name: ' TEAM WORK ', colorId: 'sky' })).toBe(true);
    const { categories } = await shows(store, (view) => view.categories[0]?.name === 'TEAM WORK');
    expect(categories).toHaveLength(2);
    // The name is free here, so the call gets as far as looking up the id, and that is what fails.
    await expect(commands.updateCategory('gone', { name: '其他' })).rejects.toMatchObject({
      message: t('data.categories.changed'),
      stale: true,
    });
  });

  it('adds what is missing of packs, and nothing the second time', async () => {
    const { repository, commands } = await started();
    expect(await commands.addPresets(['study', 'work'])).toHaveLength(7);
    const { revision, categories } = await repository.read();
    // One category was there and 7 came, so 8 different ids mean that none collided.
    expect(new Set(categories.map(({ id }) => id)).size).toBe(8);
    expect(await commands.addPresets(['work', 'study'])).toEqual([]);
    // An addition of nothing must not count as a change of the stored state.
    expect((await repository.read()).revision).toBe(revision);
  });

  it('replaces the categories by a pack only on a device that was never used', async () => {
    const fresh = await started();
    await fresh.commands.initializePreset('shift');
    expect((await fresh.repository.read()).categories).toHaveLength(3);
    // A single event marks the device as used: the 3 of the pack join the 1 that is there, which
    // makes 4.
    const used = await started({ events: [event()] });
    await used.commands.initializePreset('shift');
    expect((await used.repository.read()).categories).toHaveLength(4);
  });

  it('shows nothing new when something else changes', async () => {
    const { repository, store } = await started();
    const view = store.snapshot();
    await repository.saveSchedule([event()]);
    await repository.read();
    // The same object, not just an equal one: a new view would draw every item again.
    expect(store.snapshot()).toBe(view);
  });

  it('writes nothing before it is loaded or after a failed read', async () => {
    const { repository, fail } = testRepository();
    const fresh = createCategoryStore(repository, () => '', true);
    await expect(fresh.snapshot().removeCategory('work')).rejects.toThrow(t('data.categories.loading'));
    fail(true);
    fresh.start();
    await shows(fresh, ({ error }) => error === t('data.categories.loadFailed'));
    fail(false);
    // Reads work again, but the error stays in the view and goes on blocking writes, so a list
    // that was never read can't be overwritten.
    const refused = fresh.snapshot().addPresets(['work']);
    await expect(refused).rejects.toThrow(t('data.categories.loadFailed'));
    expect((await repository.read()).categories).toEqual([]);
  });
});

// The category is teal. Its item gets rose only if the category is customizable and the item's own
// colour is a known id; "ocean" and null fall back on teal.
it.each([
  ['fixed', 'rose', categoryColorPresets.teal.light],
  ['customizable', 'rose', categoryColorPresets.rose.light],
  ['customizable', 'ocean', categoryColorPresets.teal.light],
  ['customizable', null, categoryColorPresets.teal.light],
] as const)('draws an item of a %s category with the colour %s of its own', (colorMode, own, expected) => {
  expect(itemColors([{ ...work, colorMode }], 'light', 'work', own)).toEqual(expected);
  expect(itemColors([], 'light', 'work', own)).toEqual(uncategorizedColors.light);
});
