import { View } from 'react-native';
import type { CategoryColorId, EventCategory } from '@/data';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { type ColorTriple, categoryColorPresets, radii } from '@/theme';
import { Text } from '@/ui';

const DISC = 11;
const DOT = 8;
const STEP = 4;

const samples: readonly CategoryColorId[] = ['apricot', 'periwinkle', 'marigold'];

/** The colours shown for a category whose events may differ; its own lies on top. */
export const sampleColors = (own: CategoryColorId): CategoryColorId[] => [
  ...samples.filter((id) => id !== own).slice(0, 2),
  own,
];

const Dot = ({ color }: { color: string }) => (
  <View style={{ width: DOT, height: DOT, borderRadius: radii.pill, backgroundColor: color }} />
);

const CategoryDot = ({ category }: { category: EventCategory }) => {
  const colorsOf = usePresetColors();
  const { background, edge } = colorsOf(category.colorId);
  if (category.colorMode === 'fixed') return <Dot color={edge} />;
  return (
    <View style={{ width: DISC + 2 * STEP, height: DISC }}>
      {sampleColors(category.colorId).map((id, index) => (
        <View
          key={id}
          style={{
            position: 'absolute',
            start: index * STEP,
            width: DISC,
            height: DISC,
            alignItems: 'center',
            justifyContent: 'center',
            borderRadius: radii.pill,
            backgroundColor: background,
          }}
        >
          <Dot color={colorsOf(id).edge} />
        </View>
      ))}
    </View>
  );
};

const usePresetColors = (): ((id: CategoryColorId) => ColorTriple) => {
  const { dark } = usePreferences();
  return (id) => categoryColorPresets[id][dark ? 'dark' : 'light'];
};

/** A category as a small label in its colours. */
export const CategoryTag = ({ category }: { category: EventCategory }) => {
  const { background, text } = usePresetColors()(category.colorId);
  const { name, colorMode } = category;
  return (
    <View
      accessible
      aria-label={colorMode === 'customizable' ? t('schedule.categoryTag.customizableA11y', { name }) : name}
      style={{
        minHeight: 26,
        flexDirection: 'row',
        alignItems: 'center',
        gap: 6,
        paddingHorizontal: 10,
        borderRadius: radii.pill,
        backgroundColor: background,
      }}
    >
      <CategoryDot category={category} />
      <Text variant="caption" style={{ color: text }}>
        {name}
      </Text>
    </View>
  );
};
