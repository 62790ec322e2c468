import { View } from 'react-native';
import { Text } from '@/ui';

interface LabelledValueProps {
  label: string;
  value: string;
  /** What the value replaces, in words. */
  before?: string;
  userContent?: boolean;
}

/** One fact of a change under its name. */
export const LabelledValue = ({ label, value, before, userContent = false }: LabelledValueProps) => (
  <View>
    <Text variant="bodySmall" tone="muted">
      {label}
    </Text>
    <Text variant="body" userContent={userContent}>
      {value}
    </Text>
    {before !== undefined && (
      <Text variant="bodySmall" tone="muted">
        {before}
      </Text>
    )}
  </View>
);
