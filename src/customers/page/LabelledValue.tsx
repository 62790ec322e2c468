import { useWindowDimensions, View } from 'react-native';
import { spacing } from '@/theme';
import { Text } from '@/ui';

/** Four characters, at the system's plain text size. */
const LABEL_WIDTH = 72;

export interface LabelledValueProps {
  label: string;
  value: string;
  /** What the user typed, and not the app's own words. */
  userContent?: boolean;
  muted?: boolean;
}

/** A label and its value in two columns. */
export const LabelledValue = ({ label, value, userContent = false, muted = false }: LabelledValueProps) => {
  const { fontScale } = useWindowDimensions();
  return (
    <View style={{ flex: 1, minWidth: 0, flexDirection: 'row', gap: spacing.sm }}>
      <Text variant="bodySmall" tone="muted" style={{ width: LABEL_WIDTH * fontScale }}>
        {label}
      </Text>
      <Text
        variant="bodySmall"
        tone={muted ? 'muted' : 'ink'}
        userContent={userContent}
        style={{ flex: 1, minWidth: 0 }}
      >
        {value}
      </Text>
    </View>
  );
};
