import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { iconSizes, minTouchTarget, spacing } from '@/theme';
import { Icon, PressableOpacity } from '@/ui';
import { LabelledValue } from '../page/LabelledValue';
import type { CformRow } from './cformRows';

interface CformLineProps {
  row: CformRow;
  separator: boolean;
  onPress: () => void;
}

/** A line of the form; pressing it edits its value. */
export const CformLine = ({ row: { label, value }, separator, onPress }: CformLineProps) => {
  const { colors } = usePreferences();
  return (
    <PressableOpacity
      role="button"
      aria-label={t('customers.cform.editTitle', { label })}
      onPress={onPress}
      style={{
        minHeight: minTouchTarget,
        flexDirection: 'row',
        alignItems: 'center',
        gap: spacing.sm,
        paddingVertical: spacing.sm,
        borderTopWidth: separator ? 1 : 0,
        borderTopColor: colors.line,
      }}
    >
      <LabelledValue
        label={label}
        value={value || t('customers.cform.empty')}
        userContent={value !== ''}
        muted={value === ''}
      />
      <Icon name="chevron-right" size={iconSizes.sm} color={colors.muted} />
    </PressableOpacity>
  );
};
