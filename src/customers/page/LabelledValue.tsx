import { useWindowDimensions, View } from 'react-native';
import { spacing } from '@/theme';
import { Text, useLargeText } from '@/ui';

/** Four characters, at the system's plain text size. */
const LABEL_WIDTH = 72;

export interface LabelledValueProps {
  label: string;
  value: string;
  /** What the user typed, and not the app's own words. */
  userContent?: boolean;
  muted?: boolean;
}

/** A label and its value in two columns, or with large text in two lines. */
export const LabelledValue = ({ label, value, userContent = false, muted = false }: LabelledValueProps) => {
  const { fontScale } = useWindowDimensions();
  const inColumns = !useLargeText();
  return (
    <View
      style={{
        flex: 1,
        minWidth: 0,
        flexDirection: inColumns ? 'row' : 'column',
        columnGap: spacing.sm,
      }}
    >
      <Text variant="bodySmall" tone="muted" style={inColumns && { width: LABEL_WIDTH * fontScale }}>
        {label}
      </Text>
      <Text
        variant="bodySmall"
        tone={muted ? 'muted' : 'ink'}
        userContent={userContent}
        style={inColumns && { flex: 1, minWidth: 0 }}
      >
        {value}
      </Text>
    </View>
  );
};
