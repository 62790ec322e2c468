import { View } from 'react-native';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { spacing } from '@/theme';
import { Button, Icon, Text } from '@/ui';
import type { DaysFilter } from './listFor';

interface EmptyDaysProps {
  archived: boolean;
  search: string;
  filter: DaysFilter;
  onCreate: () => void;
}

function emptyTexts({ archived, search, filter }: Omit<EmptyDaysProps, 'onCreate'>) {
  if (search) return { title: t('days.empty.search.title'), body: t('days.empty.search.body') };
  if (archived) return { title: t('days.empty.archived.title'), body: t('days.empty.archived.body') };
  return filter === 'since'
    ? { title: t('days.empty.since.title'), body: t('days.empty.since.body') }
    : { title: t('days.empty.ahead.title'), body: t('days.empty.ahead.body') };
}

/** What a list without days says. */
export const EmptyDays = ({ onCreate, ...list }: EmptyDaysProps) => {
  const { colors } = usePreferences();
  const { title, body } = emptyTexts(list);
  return (
    <View style={{ alignItems: 'center', gap: spacing.xs, paddingVertical: spacing.xxl }}>
      <Icon name="heart" size={28} color={colors.muted} />
      <Text variant="heading" role="heading" style={{ textAlign: 'center', marginTop: spacing.xs }}>
        {title}
      </Text>
      <Text variant="body" tone="muted" style={{ textAlign: 'center' }}>
        {body}
      </Text>
      {!list.archived && !list.search && (
        <View style={{ marginTop: spacing.sm }}>
          <Button secondary onPress={onCreate}>
            {t('days.empty.create')}
          </Button>
        </View>
      )}
    </View>
  );
};
