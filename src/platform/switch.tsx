import { Switch } from 'react-native';
import { minTouchTarget } from '@/theme';

export interface SystemSwitchProps {
  value: boolean;
  onValueChange: (value: boolean) => void;
  disabled?: boolean;
  label: string;
  track: { on: string; off: string };
  thumb: { on: string; off: string };
}

/** The system's on/off switch. */
export const SystemSwitch = ({ label, track, thumb, disabled, ...state }: SystemSwitchProps) => (
  <Switch
    {...state}
    disabled={disabled}
    // It knows no aria-label.
    accessibilityLabel={label}
    trackColor={{ true: track.on, false: track.off }}
    thumbColor={state.value ? thumb.on : thumb.off}
    style={{ height: minTouchTarget, opacity: disabled ? 0.5 : 1 }}
  />
);
