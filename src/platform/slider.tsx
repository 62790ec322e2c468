import Slider from '@react-native-community/slider';
import type { ComponentProps } from 'react';

export type SliderProps = Pick<
  ComponentProps<typeof Slider>,
  | 'value'
  | 'onValueChange'
  | 'minimumValue'
  | 'maximumValue'
  | 'step'
  | 'minimumTrackTintColor'
  | 'maximumTrackTintColor'
  | 'thumbTintColor'
  | 'accessibilityLabel'
>;

/** The system's slider. */
export const SystemSlider = (props: SliderProps) => (
  <Slider {...props} style={{ width: '100%', height: 48 }} />
);
