import { View, type ViewProps } from 'react-native';
import { usePreferences } from '@/preferences';
import { radii, spacing } from '@/theme';

/** What belongs together on a soft ground of its own; `style` adds to it. */
export const SoftPanel = ({ style, ...props }: ViewProps) => {
  const { colors } = usePreferences();
  return (
    <View
      {...props}
      style={[{ padding: spacing.md, borderRadius: radii.card, backgroundColor: colors.accentSoft }, style]}
    />
  );
};
