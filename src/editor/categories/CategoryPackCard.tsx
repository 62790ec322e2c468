import { View } from 'react-native';
import { type CategoryPackId, categoriesForPreset, type EventCategory, normalizedCategoryName } from '@/data';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { SelectionCard, Text } from '@/ui';
import { CategoryTag } from './CategoryTag';

interface CategoryPackCardProps {
  id: CategoryPackId;
  title: string;
  selected: boolean;
  onPress: () => void;
  /** The categories that the user has already. */
  existing?: readonly EventCategory[];
  disabled?: boolean;
}

/** A set of ready-made categories to choose. */
export const CategoryPackCard = (props: CategoryPackCardProps) => {
  const { id, title, selected, onPress, existing = [], disabled = false } = props;
  const categories = categoriesForPreset(id);
  const names = new Set(existing.map(({ name }) => normalizedCategoryName(name)));
  return (
    <SelectionCard
      multiple
      selected={selected}
      disabled={disabled}
      onPress={onPress}
      label={t('schedule.categoryPack.a11y', {
        title,
        categories: categories.map(({ name }) => name).join(t('schedule.categoryPack.separator')),
      })}
    >
      <View style={{ gap: spacing.xs }}>
        <Text variant="heading">{title}</Text>
        <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: spacing.xs }}>
          {categories.map((category) => (
            <View key={category.id} style={{ flexDirection: 'row', alignItems: 'center', gap: spacing.xxs }}>
              <CategoryTag category={category} />
              {names.has(normalizedCategoryName(category.name)) && (
                <Text variant="caption" tone="muted">
                  {t('schedule.categoryPack.alreadyAdded')}
                </Text>
              )}
            </View>
          ))}
        </View>
      </View>
    </SelectionCard>
  );
};
