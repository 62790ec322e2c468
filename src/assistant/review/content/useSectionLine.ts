import type { ViewStyle } from 'react-native';
import { usePreferences } from '@/preferences';

/** Parts a section of a card from the one above it, also on the soft ground of a chosen card. */
export const useSectionLine = (): ViewStyle => {
  const { colors } = usePreferences();
  return { borderTopWidth: 1, borderTopColor: `${colors.muted}40` };
};
