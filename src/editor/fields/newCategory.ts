import { type CategoryView, type EventCategory, normalizedCategoryName } from '@/data';
import { t } from '@/i18n';

/** A category that is being described and not made yet. */
export type NewCategory = Omit<EventCategory, 'id'>;

export const blankCategory: NewCategory = { name: '', colorId: 'sky', colorMode: 'fixed' };

/** Whether somebody wants it: a colour alone makes no category. */
export const isNamed = (category: NewCategory | null): category is NewCategory =>
  category !== null && category.name.trim() !== '';

/** The category that a name stands for where it was typed and not confirmed: one that has it already, or a new one. */
export async function categoryNamed(
  { name, colorId, colorMode }: NewCategory,
  { categories, addCategory }: Pick<CategoryView, 'categories' | 'addCategory'>,
): Promise<EventCategory> {
  const wanted = normalizedCategoryName(name);
  const known = categories.find((each) => normalizedCategoryName(each.name) === wanted);
  const category = known ?? (await addCategory(name, colorId, colorMode));
  if (!category) throw new Error(t('editor.category.nameTaken'));
  return category;
}
