import { SystemSwitch } from '@/platform/switch';
import { usePreferences } from '@/preferences';

interface ToggleProps {
  value: boolean;
  onValueChange: (value: boolean) => void;
  accessibilityLabel: string;
  disabled?: boolean;
}

export const Toggle = ({ accessibilityLabel, ...state }: ToggleProps) => {
  const { colors } = usePreferences();
  return (
    <SystemSwitch
      {...state}
      label={accessibilityLabel}
      track={{ on: colors.accent, off: colors.line }}
      thumb={{ on: colors.onAccent, off: colors.muted }}
    />
  );
};
