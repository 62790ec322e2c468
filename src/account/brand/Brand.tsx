import { View } from 'react-native';
import { t } from '@/i18n';
import { pageGutter, spacing } from '@/theme';
import { BrandLogo, Text } from '@/ui';

const Brand = () => (
  <>
    <BrandLogo />
    <Text variant="display" role="heading" style={{ marginTop: spacing.md, textAlign: 'center' }}>
      {t('account.welcome.appName')}
    </Text>
    <Text variant="body" tone="muted" style={{ textAlign: 'center' }}>
      {t('account.welcome.tagline')}
    </Text>
  </>
);

/** The app's mark, name and line in the middle of a page that shows little else. */
export const WelcomeBrand = () => (
  <View style={{ flex: 1, alignItems: 'center', justifyContent: 'center', paddingVertical: spacing.xxl }}>
    <Brand />
  </View>
);

/** The same at the top of a form. */
export const BrandHeader = () => (
  <View
    style={{
      alignItems: 'center',
      paddingHorizontal: pageGutter,
      paddingTop: spacing.xxl,
      paddingBottom: spacing.xl,
    }}
  >
    <Brand />
  </View>
);
