import { type CategoryColorId, useCategories } from '@/data';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { categoryColorPresets } from '@/theme';
import { ColorSwatches } from '@/ui';

interface ColorPickerProps {
  value: string;
  onChange: (color: CategoryColorId) => void;
}

/** The colours that categories and their events can have. */
export const ColorPicker = ({ value, onChange }: ColorPickerProps) => {
  const { dark } = usePreferences();
  const { colorIds } = useCategories();
  const options = colorIds.map((id) => ({
    id,
    label: t('editor.category.colorName', { color: id }),
    ...categoryColorPresets[id][dark ? 'dark' : 'light'],
  }));
  return (
    <ColorSwatches
      columns={6}
      value={colorIds.find((id) => id === value)}
      options={options}
      onChange={onChange}
    />
  );
};
