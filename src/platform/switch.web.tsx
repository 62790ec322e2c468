import { Switch } from 'react-native';
import type { SystemSwitchProps } from './switch';

/** The browser's switch takes the colour of the thumb when on under a name of its own. */
export const SystemSwitch = ({ label, track, thumb, ...state }: SystemSwitchProps) => {
  const activeThumb = { activeThumbColor: thumb.on };
  return (
    <Switch
      {...state}
      {...activeThumb}
      aria-label={label}
      trackColor={{ true: track.on, false: track.off }}
      thumbColor={thumb.off}
    />
  );
};
