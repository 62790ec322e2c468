import type { PropsWithChildren } from 'react';
import { View } from 'react-native';
import { usePreferences } from '@/preferences';
import { radii, spacing } from '@/theme';

/** A surface that holds rows. */
export const Card = ({ children }: PropsWithChildren) => {
  const { colors } = usePreferences();
  return (
    <View
      style={{
        borderRadius: radii.card,
        borderWidth: 1,
        borderColor: colors.line,
        backgroundColor: colors.surface,
        paddingHorizontal: spacing.md,
        overflow: 'hidden',
      }}
    >
      {children}
    </View>
  );
};
