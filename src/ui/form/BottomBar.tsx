import type { ReactNode } from 'react';
import { View } from 'react-native';
import { usePreferences } from '@/preferences';
import { pageGutter, spacing } from '@/theme';

interface BottomBarProps {
  children: ReactNode;
  /** Side by side in place of below one another. */
  row?: boolean;
}

/** Buttons that stay at the bottom of a page. */
export const BottomBar = ({ children, row = false }: BottomBarProps) => {
  const { colors } = usePreferences();
  return (
    <View
      style={{
        flexDirection: row ? 'row' : 'column',
        gap: spacing.sm,
        paddingHorizontal: pageGutter,
        paddingTop: spacing.sm,
        paddingBottom: spacing.md,
        borderTopWidth: 1,
        borderTopColor: colors.line,
        backgroundColor: colors.canvas,
      }}
    >
      {children}
    </View>
  );
};
