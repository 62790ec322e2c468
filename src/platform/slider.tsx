import Slider from '@react-native-community/slider';
import { minTouchTarget } from '@/theme';

export interface SystemSliderProps {
  value: number;
  /** Called with every value on the way. */
  onChange: (value: number) => void;
  min: number;
  max: number;
  step: number;
  label: string;
  /** The thumb and the track before it. */
  color: string;
  restColor: string;
}

/** The system's slider. */
export const SystemSlider = (props: SystemSliderProps) => (
  <Slider
    value={props.value}
    onValueChange={props.onChange}
    minimumValue={props.min}
    maximumValue={props.max}
    step={props.step}
    accessibilityLabel={props.label}
    minimumTrackTintColor={props.color}
    maximumTrackTintColor={props.restColor}
    thumbTintColor={props.color}
    style={{ width: '100%', height: minTouchTarget }}
  />
);
