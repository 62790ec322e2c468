import { View } from 'react-native';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { useAccount } from '@/session';
import { minTouchTarget, radii, spacing } from '@/theme';
import { SoftPanel, Text } from '@/ui';
import { accountAddress } from './accountAddress';

/** Who is signed in. */
export const AccountIdentity = () => {
  const { account, status } = useAccount();
  const { colors } = usePreferences();
  const user = account?.user;
  const address = user && accountAddress(user);
  const name = user?.name || address?.split('@')[0] || t('account.identity.signedOut');
  const [initial = ''] = name;
  return (
    <SoftPanel style={{ flexDirection: 'row', alignItems: 'center', gap: spacing.sm }}>
      {user && (
        <View
          aria-hidden
          style={{
            width: minTouchTarget,
            height: minTouchTarget,
            alignItems: 'center',
            justifyContent: 'center',
            borderRadius: radii.pill,
            backgroundColor: colors.accent,
          }}
        >
          <Text variant="heading" tone="onAccent">
            {initial.toUpperCase()}
          </Text>
        </View>
      )}
      <View style={{ flex: 1, minWidth: 0 }}>
        <Text variant="itemTitle" numberOfLines={1} userContent={user !== undefined}>
          {name}
        </Text>
        {user && (
          <Text variant="bodySmall" tone="muted" numberOfLines={2}>
            {address}
          </Text>
        )}
      </View>
      {status === 'checking' && (
        <Text variant="caption" tone="muted">
          {t('account.identity.checking')}
        </Text>
      )}
    </SoftPanel>
  );
};
