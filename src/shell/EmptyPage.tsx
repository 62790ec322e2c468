import { View } from 'react-native';
import { usePreferences } from '@/preferences';

/** What a tab shows until its screens are there. */
export const EmptyPage = () => {
  const { colors } = usePreferences();
  return <View style={{ flex: 1, backgroundColor: colors.canvas }} />;
};
