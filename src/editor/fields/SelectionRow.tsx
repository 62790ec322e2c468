import { View } from 'react-native';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { FieldLabel, NavRow } from '@/ui';

interface SelectionRowProps {
  label: string;
  /** What is chosen now. */
  value: string;
  onPress: () => void;
  disabled?: boolean;
}

/** A labelled line that shows a choice and opens its picker. */
export const SelectionRow = ({ label, value, onPress, disabled = false }: SelectionRowProps) => (
  <View style={{ gap: spacing.xxs }}>
    <FieldLabel>{label}</FieldLabel>
    <NavRow
      label={value}
      accessibilityLabel={t('common.a11yJoin', { first: label, second: value })}
      disabled={disabled}
      onPress={onPress}
    />
  </View>
);
