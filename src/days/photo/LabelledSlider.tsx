import { View } from 'react-native';
import { FieldLabel, ValueSlider, type ValueSliderProps } from '@/ui';

interface LabelledSliderProps extends ValueSliderProps {
  /** The label with the present value. */
  title: string;
}

export const LabelledSlider = ({ title, ...slider }: LabelledSliderProps) => (
  <View>
    <FieldLabel>{title}</FieldLabel>
    <ValueSlider {...slider} />
  </View>
);
