import { type ColorTriple, categoryColorPresets, uncategorizedColors } from '@/theme';
import { type EventCategory, isCategoryColorId } from '../records/categories';

export type Palette = 'light' | 'dark';

/** The colours of an item: its category's, or its own where the category lets it choose. */
export const itemColors = (
  categories: readonly EventCategory[],
  palette: Palette,
  categoryId: string | null,
  ownColorId?: string | null,
): ColorTriple => {
  const category = categories.find(({ id }) => id === categoryId);
  if (!category) return uncategorizedColors[palette];
  const hasOwn = category.colorMode === 'customizable' && isCategoryColorId(ownColorId);
  return categoryColorPresets[hasOwn ? ownColorId : category.colorId][palette];
};
