import { useEffect, useState } from 'react';
import { useToast } from '@/ui';
import { useDeviceReset } from '../reset/DeviceResetProvider';
import { SignIn } from './SignIn';
import { SignUp } from './SignUp';

/** What stands in place of the app while nobody is signed in. */
export const PhoneAuthFlow = () => {
  const { signedOut, notice, clearNotice } = useDeviceReset();
  const { show } = useToast();
  const [signIn, setSignIn] = useState(signedOut ? { phoneNumber: '', error: '' } : null);

  useEffect(() => {
    if (!notice) return;
    show(notice);
    clearNotice();
  }, [notice, show, clearNotice]);

  if (signIn) return <SignIn {...signIn} openSignUp={() => setSignIn(null)} />;
  return <SignUp openSignIn={(phoneNumber = '', error = '') => setSignIn({ phoneNumber, error })} />;
};
