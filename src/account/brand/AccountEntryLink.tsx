import { View } from 'react-native';
import { t } from '@/i18n';
import { minTouchTarget, spacing } from '@/theme';
import { PressableOpacity, Text } from '@/ui';

interface AccountEntryLinkProps {
  /** What the person is about to do; the link offers the other way. */
  intent: 'signup' | 'signin';
  onPress: () => void;
  disabled?: boolean;
}

export const AccountEntryLink = ({ intent, onPress, disabled = false }: AccountEntryLinkProps) => {
  const signingUp = intent === 'signup';
  return (
    <View
      style={{
        flexDirection: 'row',
        flexWrap: 'wrap',
        alignItems: 'center',
        justifyContent: 'center',
        columnGap: spacing.xxs,
      }}
    >
      <Text variant="bodySmall" tone="muted">
        {t(signingUp ? 'account.entry.haveAccount' : 'account.entry.newHere')}
      </Text>
      <PressableOpacity
        role="link"
        aria-disabled={disabled}
        disabled={disabled}
        onPress={onPress}
        style={{ minHeight: minTouchTarget, justifyContent: 'center', opacity: disabled ? 0.5 : 1 }}
      >
        <Text variant="label" style={{ fontWeight: '700' }}>
          {t(signingUp ? 'account.signIn' : 'account.createAccount')}
        </Text>
      </PressableOpacity>
    </View>
  );
};
