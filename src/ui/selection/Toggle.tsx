import { Switch } from 'react-native';
import { usePreferences } from '@/preferences';

export interface ToggleProps {
  value: boolean;
  onValueChange: (value: boolean) => void;
  accessibilityLabel: string;
  disabled?: boolean;
}

export const Toggle = ({ value, onValueChange, accessibilityLabel, disabled = false }: ToggleProps) => {
  const { colors } = usePreferences();
  return (
    <Switch
      value={value}
      onValueChange={onValueChange}
      aria-label={accessibilityLabel}
      disabled={disabled}
      trackColor={{ false: colors.line, true: colors.accent }}
      thumbColor={value ? colors.onAccent : colors.muted}
    />
  );
};
