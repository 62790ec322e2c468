import { useCategories } from '@/data';
import { t } from '@/i18n';
import { FieldLabel, IconButton, Pill, TextButton } from '@/ui';
import { PillRow } from '../choices/PillChoice';
import { blankCategory, CategoryChip, CategoryCreator, ColorPicker } from '../fields';
import { changeCategory } from './draftChanges';
import { FormPart } from './FormPart';
import type { EventFormState } from './useEventForm';

interface CategoryRowsProps {
  form: EventFormState;
  /** The event may have a colour of its own. */
  showsColor: boolean;
}

export const CategoryRows = ({ form, showsColor }: CategoryRowsProps) => {
  const { draft, subject, category, newCategory, change, setNewCategory } = form;
  const { categories } = useCategories();
  const setColor = (colorId: string | null) => change((current) => ({ ...current, colorId }));
  return (
    <>
      <FormPart>
        <FieldLabel>{t('editor.category.label')}</FieldLabel>
        <PillRow>
          {subject.source && draft.categoryId === null && (
            // It shows that nothing is chosen; there is nothing to press it for.
            <Pill label={t('editor.category.none')} selected onPress={() => undefined} />
          )}
          {categories.map((each) => (
            <CategoryChip
              key={each.id}
              category={each}
              selected={each.id === draft.categoryId}
              onPress={() => {
                change((current) => changeCategory(current, each.id));
                setNewCategory(null);
              }}
            />
          ))}
          <IconButton
            name="plus"
            label={t('editor.category.createA11y')}
            expanded={newCategory !== null}
            onPress={() => setNewCategory(newCategory ?? blankCategory)}
          />
        </PillRow>
        {newCategory && (
          <CategoryCreator
            value={newCategory}
            onChange={setNewCategory}
            onCreated={form.takeCategory}
            onCancel={() => setNewCategory(null)}
          />
        )}
      </FormPart>
      {showsColor && category && (
        <FormPart>
          <FieldLabel>{t('editor.category.itemColor')}</FieldLabel>
          <ColorPicker value={draft.colorId ?? category.colorId} onChange={setColor} />
          <TextButton onPress={() => setColor(null)}>
            {t('editor.category.useDefaultColor', { name: category.name })}
          </TextButton>
        </FormPart>
      )}
    </>
  );
};
