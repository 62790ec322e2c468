import { t } from '@/i18n';
import { type CategoryColorId, type EventCategory, normalizedCategoryName } from './categories';

type PresetSlug =
  | 'personal'
  | 'appointment'
  | 'social'
  | 'workout'
  | 'meeting'
  | 'focus'
  | 'urgent'
  | 'project'
  | 'class'
  | 'assignment'
  | 'exam'
  | 'shift'
  | 'followUp'
  | 'visit'
  | 'salon';

type Preset = readonly [slug: PresetSlug, colorId: CategoryColorId, colorMode: EventCategory['colorMode']];

const packs = {
  personal: [
    ['personal', 'sand', 'fixed'],
    ['appointment', 'rose', 'fixed'],
    ['social', 'yellow', 'fixed'],
    ['workout', 'mint', 'fixed'],
  ],
  work: [
    ['meeting', 'lavender', 'fixed'],
    ['focus', 'blue', 'fixed'],
    ['urgent', 'red', 'fixed'],
    ['project', 'teal', 'customizable'],
  ],
  study: [
    ['class', 'marigold', 'customizable'],
    ['assignment', 'denim', 'fixed'],
    ['exam', 'orange', 'fixed'],
    ['meeting', 'lavender', 'fixed'],
  ],
  shift: [
    ['shift', 'aqua', 'customizable'],
    ['appointment', 'rose', 'fixed'],
    ['personal', 'sand', 'fixed'],
  ],
  zolvi: [
    ['followUp', 'teal', 'fixed'],
    ['visit', 'rose', 'fixed'],
    ['salon', 'marigold', 'fixed'],
    ['meeting', 'lavender', 'fixed'],
    ['personal', 'sand', 'fixed'],
  ],
} satisfies Record<string, readonly Preset[]>;

export type CategoryPackId = keyof typeof packs;

const presetCategory = ([slug, colorId, colorMode]: Preset): EventCategory => ({
  id: slug,
  name: t(`category.preset.${slug}`),
  colorId,
  colorMode,
});

/** The categories that the app had before they could be chosen. */
export const legacyDefaultCategories: readonly EventCategory[] = (
  [
    ['class', 'sage', 'customizable'],
    ['personal', 'apricot', 'fixed'],
    ['meeting', 'lavender', 'fixed'],
    ['exam', 'periwinkle', 'fixed'],
  ] satisfies Preset[]
).map(presetCategory);

const offeredPacks = ['personal', 'work', 'study', 'shift'] satisfies CategoryPackId[];

/** The packs offered to the user. */
export const categoryPacks = offeredPacks.map((id) => ({ id, title: t(`category.pack.${id}`) }));

/** The categories of a pack, with their slugs as ids until the caller gives them others. */
export const categoriesForPreset = (packId: CategoryPackId): EventCategory[] =>
  packs[packId].map(presetCategory);

/** What adding the packs in this order would add to the list. */
export const missingCategoriesForPresets = (
  categories: readonly EventCategory[],
  packIds: readonly CategoryPackId[],
): EventCategory[] => {
  const names = new Set(categories.map(({ name }) => normalizedCategoryName(name)));
  return packIds.flatMap(categoriesForPreset).filter(({ name }) => {
    const normalized = normalizedCategoryName(name);
    return !names.has(normalized) && names.add(normalized);
  });
};

export const missingCategoriesForPreset = (
  categories: readonly EventCategory[],
  packId: CategoryPackId,
): EventCategory[] => missingCategoriesForPresets(categories, [packId]);

/** Whether two of the packs have a category in common. */
export const packsOverlap = (packIds: readonly CategoryPackId[]): boolean => {
  const slugs = packIds.flatMap((id) => packs[id].map(([slug]) => slug));
  return new Set(slugs).size < slugs.length;
};

export const presetForProfile = <T>(value: T): T => value;
