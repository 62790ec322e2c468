import type { ReactNode } from 'react';
import { View } from 'react-native';
import { spacing } from '@/theme';
import { Pill } from '@/ui';

/** Pills beside one another, in as many lines as they need. */
export const PillRow = ({ children }: { children: ReactNode }) => (
  <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: spacing.xs }}>{children}</View>
);

interface PillChoiceProps<Value> {
  value: Value | undefined;
  options: readonly { value: Value; label: string }[];
  /** Called with every pressed pill, the selected one too. */
  onChange: (value: Value) => void;
}

/** One of a few values, each a pill. */
export const PillChoice = <Value extends string | number>({
  value,
  options,
  onChange,
}: PillChoiceProps<Value>) => (
  <PillRow>
    {options.map((option) => (
      <Pill
        key={option.value}
        label={option.label}
        selected={option.value === value}
        onPress={() => onChange(option.value)}
      />
    ))}
  </PillRow>
);
