import type { PropsWithChildren } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { usePreferences } from '@/preferences';
import { radii, spacing } from '@/theme';

/** The frame of every reply block that is drawn as a card. */
export const useReplyCard = (): ViewStyle => {
  const { colors } = usePreferences();
  return {
    borderWidth: 1,
    borderColor: colors.line,
    borderRadius: radii.card,
    backgroundColor: colors.canvas,
    padding: spacing.md,
  };
};

export const ReplyCard = ({ style, children }: PropsWithChildren<{ style?: StyleProp<ViewStyle> }>) => (
  <View style={[useReplyCard(), style]}>{children}</View>
);

/** Parts a row from the one above it. */
export const useTopLine = (): ViewStyle => {
  const { colors } = usePreferences();
  return { borderTopWidth: 1, borderTopColor: colors.line };
};
