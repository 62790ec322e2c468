import type { PropsWithChildren } from 'react';
import { ActivityIndicator, View } from 'react-native';
import { usePreferences } from '@/preferences';
import { useAccount } from '@/session';
import { Page } from '@/ui';
import { PhoneAuthFlow } from './PhoneAuthFlow';

/** Shows the app only to a signed-in person. */
export const OnboardingGate = ({ children }: PropsWithChildren) => {
  const { ready, account } = useAccount();
  const { colors } = usePreferences();
  if (ready) return account ? children : <PhoneAuthFlow />;
  return (
    <Page>
      <View style={{ flex: 1, alignItems: 'center', justifyContent: 'center' }}>
        <ActivityIndicator color={colors.ink} />
      </View>
    </Page>
  );
};
