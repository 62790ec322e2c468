import { ActivityIndicator, View } from 'react-native';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { spacing } from '@/theme';

/** Stands where something will show once it has loaded. */
export const Loading = () => {
  const { colors } = usePreferences();
  return (
    <View
      style={{ flexGrow: 1, alignItems: 'center', justifyContent: 'center', paddingVertical: spacing.xl }}
    >
      <ActivityIndicator color={colors.ink} aria-label={t('common.loading')} />
    </View>
  );
};
