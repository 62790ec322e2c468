import { View } from 'react-native';
import { useCategories } from '@/data';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { radii, spacing } from '@/theme';
import { Field, Icon, IconButton, PressableOpacity, SegmentedControl, Text } from '@/ui';
import { PillRow } from '../choices/PillChoice';
import { FilterChip } from './FilterChip';
import { activeFilterCount, type ManageFilters } from './manageFilters';
import type { ManageKind } from './manageGroups';
import { activeFilters } from './manageList';

const kinds: readonly { value: ManageKind; label: string }[] = [
  { value: 'all', label: t('manage.kind.all') },
  { value: 'events', label: t('manage.kind.events') },
  { value: 'series', label: t('manage.kind.series') },
  { value: 'reminders', label: t('manage.kind.reminders') },
];

const SEARCH_ICON_ROOM = 44;

interface ManageControlsProps {
  query: string;
  onQuery: (query: string) => void;
  kind: ManageKind;
  onKind: (kind: ManageKind) => void;
  filters: ManageFilters;
  onFilters: (filters: ManageFilters) => void;
  onOpenFilters: () => void;
}

/** What narrows the management list. */
export const ManageControls = (props: ManageControlsProps) => {
  const { query, onQuery, kind, onKind, filters, onFilters, onOpenFilters } = props;
  const { colors } = usePreferences();
  const { categories } = useCategories();
  const active = activeFilters(filters, categories);
  return (
    <>
      <View style={{ flexDirection: 'row', alignItems: 'center' }}>
        <Field
          inline
          hideLabel
          label={t('manage.search.fieldLabel')}
          accessibilityLabel={t('manage.search.placeholder')}
          placeholder={t('manage.search.placeholder')}
          value={query}
          onChangeText={onQuery}
          style={{ paddingStart: SEARCH_ICON_ROOM }}
          trailing={
            query === '' ? undefined : (
              <IconButton name="x" label={t('manage.search.clear')} onPress={() => onQuery('')} />
            )
          }
        />
        <View pointerEvents="none" style={{ position: 'absolute', start: spacing.md }}>
          <Icon name="search" size={18} color={colors.muted} />
        </View>
      </View>
      <View
        style={{
          flexDirection: 'row',
          flexWrap: 'wrap',
          alignItems: 'center',
          justifyContent: 'space-between',
          gap: spacing.xs,
        }}
      >
        <SegmentedControl compact fit value={kind} options={kinds} onChange={onKind} />
        <FilterButton count={activeFilterCount(filters)} onPress={onOpenFilters} />
      </View>
      {active.length > 0 && (
        <PillRow>
          {active.map(({ id, label, rest }) => (
            <FilterChip key={id} label={label} onRemove={() => onFilters(rest)} />
          ))}
        </PillRow>
      )}
    </>
  );
};

const FilterButton = ({ count, onPress }: { count: number; onPress: () => void }) => {
  const { colors } = usePreferences();
  const label = count === 0 ? t('manage.filters.button') : t('manage.filters.buttonActive', { count });
  const color = count === 0 ? colors.ink : colors.onAccent;
  return (
    <PressableOpacity
      role="button"
      aria-label={count === 0 ? label : t('manage.filters.buttonActiveA11y', { count })}
      onPress={onPress}
      hitSlop={spacing.xs}
      style={{
        minHeight: 36,
        flexDirection: 'row',
        alignItems: 'center',
        gap: spacing.xxs,
        paddingHorizontal: spacing.md,
        borderRadius: radii.pill,
        backgroundColor: count === 0 ? colors.accentSoft : colors.accent,
      }}
    >
      <Icon name="sliders" size={16} color={color} />
      <Text variant="label" style={{ color }}>
        {label}
      </Text>
    </PressableOpacity>
  );
};
