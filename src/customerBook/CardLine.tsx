import type { PropsWithChildren } from 'react';
import { View } from 'react-native';
import { usePreferences } from '@/preferences';
import { radii, spacing } from '@/theme';

interface CardLineProps {
  isFirst: boolean;
  isLast: boolean;
}

/** One line of a card that is too long to be drawn as a whole. */
export const CardLine = ({ isFirst, isLast, children }: PropsWithChildren<CardLineProps>) => {
  const { colors } = usePreferences();
  return (
    <View
      style={{
        borderColor: colors.line,
        borderLeftWidth: 1,
        borderRightWidth: 1,
        borderTopWidth: isFirst ? 1 : 0,
        borderBottomWidth: isLast ? 1 : 0,
        borderTopLeftRadius: isFirst ? radii.card : 0,
        borderTopRightRadius: isFirst ? radii.card : 0,
        borderBottomLeftRadius: isLast ? radii.card : 0,
        borderBottomRightRadius: isLast ? radii.card : 0,
        paddingHorizontal: spacing.md,
        backgroundColor: colors.surface,
      }}
    >
      {children}
    </View>
  );
};
