import type { ReactNode } from 'react';
import { View } from 'react-native';
import { minTouchTarget } from '@/theme';
import { Text, Toggle } from '@/ui';

interface SwitchRowProps {
  label: string;
  value: boolean;
  onChange: (value: boolean) => void;
  info?: ReactNode;
}

/** A line with a switch at its end. */
export const SwitchRow = ({ label, value, onChange, info }: SwitchRowProps) => (
  <View style={{ minHeight: minTouchTarget, flexDirection: 'row', alignItems: 'center' }}>
    <Text variant="input">{label}</Text>
    {info}
    <View style={{ flex: 1 }} />
    <Toggle value={value} onValueChange={onChange} accessibilityLabel={label} />
  </View>
);
