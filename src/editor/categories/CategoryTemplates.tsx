import { useState } from 'react';
import { View } from 'react-native';
import {
  type CategoryPackId,
  categoryPacks,
  missingCategoriesForPresets,
  packsOverlap,
  useCategories,
} from '@/data';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { Button, ErrorLine, Sheet, Text } from '@/ui';
import { failureText } from '@/wording';
import { CategoryPackCard } from './CategoryPackCard';

function addLabel(chosen: number, missing: number): string {
  if (chosen === 0) return t('settings.categories.templates.add');
  return missing === 0
    ? t('settings.categories.templates.alreadyAdded')
    : t('settings.categories.templates.addCount', { count: missing });
}

const joinNames = (names: readonly string[]): string =>
  names.length === 0
    ? ''
    : names.reduce((first, second) => t('settings.categories.templates.listJoin', { first, second }));

/** Adds ready-made categories; `onDone` gets the text to show when some were added. */
export const CategoryTemplates = ({ onDone }: { onDone: (added?: string) => void }) => {
  const { categories, addPresets } = useCategories();
  const [chosen, setChosen] = useState<CategoryPackId[]>([]);
  const [message, setMessage] = useState('');
  const missing = missingCategoriesForPresets(categories, chosen).length;

  const toggle = (id: CategoryPackId) =>
    setChosen(chosen.includes(id) ? chosen.filter((other) => other !== id) : [...chosen, id]);
  const add = async () => {
    try {
      const added = await addPresets(chosen);
      const names = joinNames(added.map(({ name }) => name));
      // A second press finds everything added already.
      onDone(names === '' ? undefined : t('settings.categories.templates.added', { names }));
    } catch (failure) {
      setMessage(failureText(failure, t('settings.categories.templates.failed')));
    }
  };
  return (
    <Sheet visible title={t('settings.categories.templates.title')} onClose={() => onDone()}>
      <View style={{ gap: spacing.sm }}>
        <Text variant="bodySmall" tone="muted">
          {t('settings.categories.templates.body')}
        </Text>
        {categoryPacks.map(({ id, title }) => (
          <CategoryPackCard
            key={id}
            id={id}
            title={title}
            selected={chosen.includes(id)}
            existing={categories}
            onPress={() => toggle(id)}
          />
        ))}
        {packsOverlap(chosen) && (
          <Text variant="bodySmall" tone="muted">
            {t('settings.categories.templates.overlap')}
          </Text>
        )}
        <ErrorLine text={message} />
        <Button disabled={missing === 0} onPress={add}>
          {addLabel(chosen.length, missing)}
        </Button>
      </View>
    </Sheet>
  );
};
