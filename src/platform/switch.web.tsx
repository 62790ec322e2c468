import { useState } from 'react';
import { View } from 'react-native';
import { minTouchTarget, radii } from '@/theme';
import { coveringInput, focusRing } from './coveringInput';
import type { SystemSwitchProps } from './switch';

const WIDTH = 44;
const HEIGHT = 26;
const GAP = 4;
const THUMB = HEIGHT - 2 * GAP;

/** The browser's checkbox, unseen over the drawing of a switch. */
export const SystemSwitch = ({
  value,
  onValueChange,
  disabled = false,
  label,
  track,
  thumb,
}: SystemSwitchProps) => {
  const [focused, setFocused] = useState(false);
  const state = value ? 'on' : 'off';
  return (
    <View
      style={{
        width: minTouchTarget,
        height: minTouchTarget,
        alignItems: 'center',
        justifyContent: 'center',
        opacity: disabled ? 0.5 : 1,
      }}
    >
      <View
        style={[
          { width: WIDTH, height: HEIGHT, borderRadius: radii.pill, backgroundColor: track[state] },
          focused && focusRing,
        ]}
      >
        <View
          style={{
            width: THUMB,
            height: THUMB,
            margin: GAP,
            borderRadius: radii.pill,
            backgroundColor: thumb[state],
            transform: [{ translateX: value ? WIDTH - HEIGHT : 0 }],
          }}
        />
      </View>
      <input
        type="checkbox"
        role="switch"
        aria-label={label}
        aria-checked={value}
        checked={value}
        disabled={disabled}
        onChange={({ target }) => onValueChange(target.checked)}
        onFocus={({ target }) => setFocused(target.matches(':focus-visible'))}
        onBlur={() => setFocused(false)}
        style={coveringInput}
      />
    </View>
  );
};
