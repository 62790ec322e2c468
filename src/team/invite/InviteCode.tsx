import { ActivityIndicator } from 'react-native';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { SoftPanel, Text } from '@/ui';

const LETTER_SPACING = 8;

/** An invite code in large letters; a spinner until it is there. */
export const InviteCode = ({ code }: { code: string }) => {
  const { colors } = usePreferences();
  return (
    <SoftPanel
      accessible
      role="img"
      aria-label={code ? t('me.invite.a11yCode', { code }) : t('me.invite.loading')}
      style={{ minHeight: 84, alignItems: 'center', justifyContent: 'center' }}
    >
      {code !== '' && (
        <Text
          variant="display"
          numberOfLines={1}
          adjustsFontSizeToFit
          selectable
          // The space after the last letter would push the code off the middle.
          style={{ letterSpacing: LETTER_SPACING, marginEnd: -LETTER_SPACING }}
        >
          {code}
        </Text>
      )}
      {code === '' && <ActivityIndicator color={colors.ink} />}
    </SoftPanel>
  );
};
