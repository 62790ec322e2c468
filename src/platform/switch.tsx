import { Switch, type SwitchProps } from 'react-native';

export interface SystemSwitchProps extends Pick<SwitchProps, 'value' | 'onValueChange' | 'disabled'> {
  label: string;
  track: { on: string; off: string };
  thumb: { on: string; off: string };
}

/** The system's on/off switch. */
export const SystemSwitch = ({ label, track, thumb, ...state }: SystemSwitchProps) => (
  <Switch
    {...state}
    aria-label={label}
    trackColor={{ true: track.on, false: track.off }}
    thumbColor={state.value ? thumb.on : thumb.off}
  />
);
