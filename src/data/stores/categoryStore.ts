import { t } from '@/i18n';
import { createPublished, type Store } from '@/state';
import { type EventCategory, normalizedCategoryName, remapEventsForCategories } from '../records/categories';
import {
  type CategoryPackId,
  categoriesForPreset,
  legacyDefaultCategories,
  missingCategoriesForPresets,
} from '../records/categoryPacks';
import { staleChange } from '../records/staleChange';
import type { LocalRepository } from '../repository/repository';
import { lastOperations } from '../state/localChanges';
import { entityKey, type LocalState } from '../state/localState';
import { loadFailure } from './loadFailure';

export interface CategoryState {
  categories: readonly EventCategory[];
  /** False until the first load has ended, with or without success. */
  ready: boolean;
  /** Why the categories could not be read; from then on nothing is written. */
  error: string | null;
}

export type CategoryChanges = Pick<EventCategory, 'name'> & Partial<Omit<EventCategory, 'id'>>;

export interface CategoryCommands {
  /** Null when the name is empty or taken. */
  addCategory(
    name: string,
    colorId: EventCategory['colorId'],
    colorMode?: EventCategory['colorMode'],
  ): Promise<EventCategory | null>;
  /** False when the name is empty or taken. */
  updateCategory(id: string, changes: CategoryChanges): Promise<boolean>;
  /** Deletes a category; its items move to the replacement, or to none. */
  removeCategory(id: string, replacementId?: string | null): Promise<void>;
  /** Adds what the list lacks of the packs, and returns it. */
  addPresets(packIds: readonly CategoryPackId[]): Promise<EventCategory[]>;
  /** The same for an account that has no categories yet. Phones that do so at once make the same ones. */
  initializePresets(packIds: readonly CategoryPackId[]): Promise<EventCategory[]>;
  /** Replaces the categories of a device that was never used by a pack; else adds what is missing of it. */
  initializePreset(packId: CategoryPackId): Promise<EventCategory[]>;
}

const isTaken = (categories: readonly EventCategory[], name: string, ownId?: string): boolean =>
  categories.some(
    (category) =>
      category.id !== ownId && normalizedCategoryName(category.name) === normalizedCategoryName(name),
  );

/** The event categories as the screens see and change them. */
export const createCategoryStore = (
  repository: LocalRepository,
  createId: () => string,
  onboardingComplete: boolean,
): Store<CategoryState & CategoryCommands> => {
  const initialCategories = onboardingComplete ? legacyDefaultCategories : [];
  let run: symbol | null = null;

  const show = (change: Partial<CategoryState>): void => {
    if (run) view.set({ ...view.snapshot(), ...change });
  };

  const load = async (): Promise<void> => {
    const thisRun = run;
    try {
      const categories = await repository.loadCategories(() => initialCategories);
      if (run === thisRun) show({ categories, ready: true });
    } catch (failure) {
      if (run === thisRun) show({ error: loadFailure(failure, 'data.categories.loadFailed'), ready: true });
    }
  };

  const requireReady = (): void => {
    const { ready, error } = view.snapshot();
    if (!ready || error !== null) throw new Error(error ?? t('data.categories.loading'));
  };

  const command = async <R>(change: (stored: LocalState) => R): Promise<R> => {
    requireReady();
    return repository.transact(change);
  };

  const withNewIds = (categories: readonly EventCategory[]): EventCategory[] =>
    categories.map((category) => ({ ...category, id: createId() }));

  const addMissing = (stored: LocalState, packIds: readonly CategoryPackId[]): EventCategory[] => {
    const added = withNewIds(missingCategoriesForPresets(stored.categories, packIds));
    stored.categories.push(...added);
    return added;
  };

  /** A preset's id on all phones, unless it stands for one that the user has had and deleted. */
  const firstId = (slug: string, { baseline, outbox }: LocalState): string => {
    const id = `preset-${slug}`;
    const key = entityKey('category', id);
    return key in baseline || lastOperations(outbox).has(key) ? createId() : id;
  };

  const commands: CategoryCommands = {
    addCategory: (untrimmed, colorId, colorMode = 'fixed') =>
      command((stored) => {
        const name = untrimmed.trim();
        if (!name || isTaken(stored.categories, name)) return null;
        const category: EventCategory = { id: createId(), name, colorId, colorMode };
        stored.categories.push(category);
        return category;
      }),

    updateCategory: (id, changes) =>
      command((stored) => {
        const name = changes.name.trim();
        if (!name || isTaken(stored.categories, name, id)) return false;
        const current = stored.categories.find((category) => category.id === id);
        if (!current) throw staleChange(t('data.categories.changed'));
        Object.assign(current, changes, { name });
        return true;
      }),

    async removeCategory(id, replacementId = null) {
      requireReady();
      await repository.deleteCategory(id, replacementId);
    },

    addPresets: (packIds) => command((stored) => addMissing(stored, packIds)),

    initializePresets: (packIds) =>
      command((stored) => {
        const missing = missingCategoriesForPresets(stored.categories, packIds);
        const added = missing.map((category) => ({ ...category, id: firstId(category.id, stored) }));
        stored.categories.push(...added);
        return added;
      }),

    initializePreset: (packId) =>
      command((stored) => {
        const wasUsed =
          stored.binding !== null ||
          stored.sourceOwnerId !== null ||
          stored.events.length > 0 ||
          stored.days.length > 0;
        if (wasUsed) return addMissing(stored, [packId]);
        const categories = withNewIds(categoriesForPreset(packId));
        stored.events = remapEventsForCategories(stored.events, stored.categories, categories);
        stored.categories = categories;
        stored.notificationsPending = true;
        return categories;
      }),
  };

  const view = createPublished<CategoryState & CategoryCommands>({
    categories: initialCategories,
    ready: false,
    error: null,
    ...commands,
  });

  return {
    snapshot: view.snapshot,
    subscribe: view.subscribe,
    /** The commands wait in the repository's own queue, which reads in turn. */
    drained: () =>
      repository.read().then(
        () => undefined,
        () => undefined, // the commands' callers get their failures
      ),
    start() {
      run = Symbol('run');
      const unsubscribe = repository.subscribe(({ after: { categories } }) => {
        // Every item on the screen is drawn with the list.
        if (categories !== view.snapshot().categories) show({ categories });
      });
      void load();
      return () => {
        run = null;
        unsubscribe();
      };
    },
  };
};
