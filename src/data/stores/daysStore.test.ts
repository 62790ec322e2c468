/*
 * Checks the days store against a test repository: the order of changes, the clean-up of photos,
 * and the way out of a failed read. `started` records the discarded photo addresses in a list
 * instead of deleting files, and waits for the first read. Each test then goes through the
 * commands of a view, as a screen would.
 */
import { describe, expect, it } from 'vitest';
import { day, event } from '@/core/testItems';
import { t } from '@/i18n';
import type { LocalState } from '../state/localState';
import { createDaysStore } from './daysStore';
import { shows, testRepository } from './testRepository';

const started = async (values: Partial<LocalState> = {}) => {
  const discarded: string[] = [];
  const { repository, fail } = testRepository(values);
  const store = createDaysStore(repository, (uri) => discarded.push(uri));
  store.start();
  await shows(store, ({ ready }) => ready);
  return { repository, fail, store, discarded };
};

const photoUri = 'file:///photo.jpg';

describe('the days store', () => {
  it('runs changes one after another, each checked against the stored day', async () => {
    const { store } = await started();
    const { change } = store.snapshot();
    const renamed = day({ title: '新标题', revision: 2 });
    // The second change expects the day that the first one stores, so it only succeeds if it waits
    // for it.
    await Promise.all([change({ before: null, after: day() }), change({ before: day(), after: renamed })]);
    expect(store.snapshot().days).toEqual([renamed]);
    // The stored day is at revision 2 by now, so a change based on the first one is refused.
    await expect(change({ before: day(), after: null })).rejects.toThrow(t('core.days.error.changed'));
  });

  // Each case takes the photo off the same day; the values say who else still refers to it. `days`
  // in the values replaces the default list.
  it.each<[string, Partial<LocalState>, string[]]>([
    ['deletes a photo that nothing shows any more', {}, [photoUri]],
    ['keeps a photo that another day shows', { days: [day({ photoUri }), day({ id: 'b', photoUri })] }, []],
    ['keeps a photo that sync knows', { media: [{ id: 'media', uri: photoUri, ownerId: 'user' }] }, []],
  ])('%s', async (_, values, expected) => {
    const { store, discarded } = await started({ days: [day({ photoUri })], ...values });
    await store.snapshot().change({ before: day({ photoUri }), after: day({ revision: 2 }) });
    expect(discarded).toEqual(expected);
  });

  it('shows nothing new when something else changes', async () => {
    const { repository, store } = await started({ days: [day()] });
    const view = store.snapshot();
    await repository.saveSchedule([event()]);
    await store.drained();
    expect(store.snapshot()).toBe(view);
  });

  it('recovers from a failed read', async () => {
    const { store, fail } = await started({ days: [day()] });
    fail(true);
    await store.snapshot().reload();
    // The days read earlier stay on show beside the error.
    expect(store.snapshot()).toMatchObject({ days: [day()], error: t('data.days.loadFailed') });
    // Taken from the new view on purpose: `change` tests the error of the view it belongs to.
    const refused = store.snapshot().change({ before: day(), after: null });
    await expect(refused).rejects.toThrow(t('data.days.loadFailed'));
    fail(false);
    await store.snapshot().reload();
    expect(store.snapshot().error).toBeNull();
  });
});
