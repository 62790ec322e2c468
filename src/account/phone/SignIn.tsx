import { useRef, useState } from 'react';
import { type TextInput, View } from 'react-native';
import { t } from '@/i18n';
import { useAccount } from '@/session';
import {
  Button,
  ConfirmationText,
  errorText,
  FormPage,
  PasswordField,
  Sheet,
  SheetPresence,
  TextLink,
} from '@/ui';
import { BrandHeader } from '../brand/Brand';
import { isPhoneNumber } from './fieldRules';
import { PhoneField } from './PhoneField';

interface SignInProps {
  phoneNumber: string;
  error: string;
  openSignUp: () => void;
}

const ForgotPasswordSheet = ({ onClose }: { onClose: () => void }) => (
  <Sheet
    visible
    confirmation
    title={t('phoneAuth.forgot.title')}
    onClose={onClose}
    footer={<Button onPress={onClose}>{t('phoneAuth.forgot.close')}</Button>}
  >
    <ConfirmationText>{t('phoneAuth.forgot.body')}</ConfirmationText>
  </Sheet>
);

/** The way back in by phone number and password. */
export const SignIn = ({ openSignUp, ...start }: SignInProps) => {
  const { controller } = useAccount();
  const [phoneNumber, setPhoneNumber] = useState(start.phoneNumber);
  const [password, setPassword] = useState('');
  const [error, setError] = useState(start.error);
  const [busy, setBusy] = useState(false);
  const [forgot, setForgot] = useState(false);
  const passwordField = useRef<TextInput>(null);
  const complete = isPhoneNumber(phoneNumber) && password !== '';

  const submit = async () => {
    if (!complete || busy) return;
    setBusy(true);
    setError('');
    try {
      await controller.authenticate({ kind: 'sign-in', phoneNumber, password });
    } catch (failure) {
      setError(errorText(failure));
    } finally {
      setBusy(false);
    }
  };

  return (
    <>
      <FormPage
        hero={<BrandHeader />}
        title={t('phoneAuth.signIn.title')}
        error={error}
        footer={
          <>
            <Button
              disabled={!complete}
              busy={busy}
              busyLabel={t('phoneAuth.signIn.submitting')}
              onPress={submit}
            >
              {t('phoneAuth.signIn.submit')}
            </Button>
            <View style={{ flexDirection: 'row', justifyContent: 'space-between' }}>
              <TextLink onPress={() => setForgot(true)}>{t('phoneAuth.signIn.forgot')}</TextLink>
              <TextLink onPress={openSignUp}>{t('phoneAuth.signIn.register')}</TextLink>
            </View>
          </>
        }
      >
        <PhoneField
          value={phoneNumber}
          onChangeText={setPhoneNumber}
          autoFocus={start.phoneNumber === ''}
          submitBehavior="submit"
          onSubmitEditing={() => passwordField.current?.focus()}
        />
        <PasswordField
          ref={passwordField}
          autoFocus={start.phoneNumber !== ''}
          label={t('phoneAuth.password.label')}
          placeholder={t('phoneAuth.signIn.passwordPlaceholder')}
          value={password}
          onChangeText={setPassword}
          autoComplete="current-password"
          maxLength={64}
          onSubmitEditing={submit}
        />
      </FormPage>
      <SheetPresence value={forgot}>
        {() => <ForgotPasswordSheet onClose={() => setForgot(false)} />}
      </SheetPresence>
    </>
  );
};
