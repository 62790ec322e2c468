import { SystemSlider } from '@/platform/slider';
import { usePreferences } from '@/preferences';

export interface ValueSliderProps {
  value: number;
  onChange: (value: number) => void;
  min?: number;
  max?: number;
  step?: number;
  label: string;
}

export const ValueSlider = ({ value, onChange, min = 0, max = 1, step = 0.01, label }: ValueSliderProps) => {
  const { colors } = usePreferences();
  return (
    <SystemSlider
      value={value}
      onChange={onChange}
      min={min}
      max={max}
      step={step}
      label={label}
      color={colors.accent}
      restColor={colors.line}
    />
  );
};
