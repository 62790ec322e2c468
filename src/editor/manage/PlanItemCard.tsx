import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { usePreferences } from '@/preferences';
import { spacing } from '@/theme';

interface PlanItemCardProps {
  children: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** One item of a change under review. */
export const PlanItemCard = ({ children, style }: PlanItemCardProps) => {
  const { colors } = usePreferences();
  return (
    <View style={[{ gap: spacing.xs, padding: spacing.md, backgroundColor: colors.canvas }, style]}>
      {children}
    </View>
  );
};
