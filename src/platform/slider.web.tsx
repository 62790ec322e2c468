import { useState } from 'react';
import { View } from 'react-native';
import { minTouchTarget, radii } from '@/theme';
import { coveringInput, focusRing } from './coveringInput';
import type { SystemSliderProps } from './slider';

const THUMB = 20;
const track = { height: 4, borderRadius: radii.pill };

/** The browser's range input, unseen over the drawing of a slider: the phone's has no keys here. */
export const SystemSlider = (props: SystemSliderProps) => {
  const { value, min, max, color } = props;
  const [focused, setFocused] = useState(false);
  const share = Math.min(1, Math.max(0, (value - min) / (max - min || 1)));
  return (
    <View style={{ width: '100%', height: minTouchTarget, flexDirection: 'row', alignItems: 'center' }}>
      <View style={{ ...track, flexGrow: share, backgroundColor: color }} />
      <View
        style={[
          { width: THUMB, height: THUMB, borderRadius: radii.pill, backgroundColor: color },
          focused && focusRing,
        ]}
      />
      <View style={{ ...track, flexGrow: 1 - share, backgroundColor: props.restColor }} />
      <input
        type="range"
        aria-label={props.label}
        value={value}
        min={min}
        max={max}
        step={props.step}
        onChange={({ target }) => props.onChange(target.valueAsNumber)}
        onFocus={({ target }) => setFocused(target.matches(':focus-visible'))}
        onBlur={() => setFocused(false)}
        style={{ ...coveringInput, touchAction: 'pan-y' }}
      />
    </View>
  );
};
