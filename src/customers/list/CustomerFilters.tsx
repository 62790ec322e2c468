import { View } from 'react-native';
import { stageLabel } from '@/customerBook';
import { CUSTOMER_STAGES, type CustomerStage } from '@/data/schemas';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { Pill, SegmentedControl } from '@/ui';

export type CustomerView = 'due' | 'all' | 'stage';

interface CustomerFiltersProps {
  view: CustomerView;
  stage: CustomerStage;
  /** Null until it is known. */
  dueCount: number | null;
  onView: (view: CustomerView) => void;
  onStage: (stage: CustomerStage) => void;
}

/** Which customers the tab shows. */
export const CustomerFilters = ({ view, stage, dueCount, onView, onStage }: CustomerFiltersProps) => (
  <View style={{ gap: spacing.sm }}>
    <SegmentedControl
      value={view}
      options={[
        {
          value: 'due',
          label:
            dueCount === null ? t('customers.section.due') : t('customers.filter.due', { count: dueCount }),
        },
        { value: 'all', label: t('customers.filter.all') },
        { value: 'stage', label: t('customers.filter.byStage') },
      ]}
      onChange={onView}
    />
    {view === 'stage' && (
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: spacing.xs }}>
        {CUSTOMER_STAGES.map((each) => (
          <Pill key={each} label={stageLabel(each)} selected={each === stage} onPress={() => onStage(each)} />
        ))}
      </View>
    )}
  </View>
);
