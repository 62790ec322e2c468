import { Pressable, View, type ViewStyle } from 'react-native';
import type { EventCategory } from '@/data';
import { t } from '@/i18n';
import { selectedState } from '@/platform/selectedState';
import { usePreferences } from '@/preferences';
import { type ColorTriple, categoryColorPresets, minTouchTarget, radii } from '@/theme';
import { Text } from '@/ui';

/** The border takes from the side spacing, so that choosing a chip moves none beside it. */
const chipStyle = (selected: boolean, colors: ColorTriple): ViewStyle => ({
  minHeight: minTouchTarget,
  maxWidth: '100%',
  justifyContent: 'center',
  borderRadius: radii.pill,
  borderWidth: selected ? 2 : 1,
  borderColor: selected ? colors.edge : 'transparent',
  paddingHorizontal: selected ? 13 : 14,
  backgroundColor: colors.background,
});

interface CategoryChipProps {
  category: EventCategory;
  selected: boolean;
  /** Without it the chip only shows the category. */
  onPress?: () => void;
}

export const CategoryChip = ({ category, selected, onPress }: CategoryChipProps) => {
  const { dark } = usePreferences();
  const colors = categoryColorPresets[category.colorId][dark ? 'dark' : 'light'];
  const style = chipStyle(selected, colors);
  const name = (
    <Text variant="label" userContent style={{ color: colors.text, fontWeight: '700' }}>
      {category.name}
    </Text>
  );
  if (!onPress) return <View style={style}>{name}</View>;
  return (
    <Pressable
      role="button"
      aria-label={t('editor.category.chipA11y', { name: category.name })}
      {...selectedState(selected)}
      onPress={onPress}
      style={style}
    >
      {name}
    </Pressable>
  );
};
