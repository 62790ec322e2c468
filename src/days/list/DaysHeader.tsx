import { t } from '@/i18n';
import { Ionicons } from '@/platform/glyphs';
import { usePreferences } from '@/preferences';
import { IconButton, PressableOpacity, ScreenHeader } from '@/ui';
import type { DaysView } from '../screen/useDaysScreen';
import { orderLabel } from './SortSheet';

/** The header of the main list. */
export const DaysHeader = ({ view }: { view: DaysView }) => {
  const { colors } = usePreferences();
  const isSearching = view.search !== null;
  return (
    <ScreenHeader
      title="Days"
      addLabel={t('days.add')}
      // Nothing can be saved while the days can't be read.
      onAdd={view.error === null ? () => view.open({ kind: 'editor', day: null }) : undefined}
      actions={
        <>
          <PressableOpacity
            role="button"
            aria-label={t('days.sort.a11y', { sort: orderLabel(view.sort) })}
            onPress={() => view.open({ kind: 'sort' })}
            style={{ width: 44, height: 44, alignItems: 'center', justifyContent: 'center' }}
          >
            <Ionicons name="swap-vertical-outline" size={20} color={colors.muted} aria-hidden />
          </PressableOpacity>
          {view.days.length > 0 && (
            <IconButton
              variant="header"
              name={isSearching ? 'x' : 'search'}
              label={isSearching ? t('days.search.close') : t('days.search.open')}
              expanded={isSearching}
              onPress={() => view.setSearch(isSearching ? null : '')}
            />
          )}
        </>
      }
    />
  );
};
