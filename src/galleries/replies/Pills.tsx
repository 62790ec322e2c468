import { View } from 'react-native';
import { spacing } from '@/theme';
import { Pill } from '@/ui';

interface PillsProps {
  names: readonly string[];
  value: string;
  onChange: (name: string) => void;
}

/** The names of some samples, of which one is shown. */
export const Pills = ({ names, value, onChange }: PillsProps) => (
  <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: spacing.xs }}>
    {names.map((name) => (
      <Pill key={name} label={name} selected={name === value} onPress={() => onChange(name)} />
    ))}
  </View>
);
