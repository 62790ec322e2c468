import { type TextKey, t } from '@/i18n';
import { Button, Field, type FieldProps } from '@/ui';
import { AccountEntryLink } from '../brand/AccountEntryLink';
import { codeDigits } from '../brand/codeDigits';
import { WelcomeCodeInput } from '../brand/WelcomeCodeInput';
import type { AccountFlowStore, FlowState } from './accountFlow';
import { Footnote, Lead, TextAction } from './flowPieces';
import { clockText } from './flowSteps';
import { LegalLine } from './LegalLine';

export interface StepProps {
  flow: AccountFlowStore;
  state: FlowState;
}

export const WelcomeFooter = ({ flow, state: { busy } }: StepProps) => (
  <>
    <Button disabled={busy} onPress={() => flow.enterEmail('signup')}>
      {t('account.createAccount')}
    </Button>
    <Button secondary disabled={busy} onPress={() => flow.enterEmail('signin')}>
      {t('account.signIn')}
    </Button>
    <TextAction disabled={busy} onPress={flow.close}>
      {t('common.notNow')}
    </TextAction>
  </>
);

export const AddressField = (props: FieldProps) => (
  <Field
    {...props}
    placeholder={t('account.email.placeholder')}
    keyboardType="email-address"
    autoComplete="email"
    autoCapitalize="none"
    autoCorrect={false}
  />
);

const resendLabel = (countdown: number): string =>
  t('account.code.resendIn', { clock: clockText(countdown) });

export const EmailStep = ({ flow, state }: StepProps) => {
  const { purpose, email, busy, countdown, hasLiveCode } = state;
  const signingUp = purpose === 'signup';
  const waits = countdown > 0 && !hasLiveCode;
  const idleLabel = waits ? resendLabel(countdown) : t('common.continue');
  return (
    <>
      <Lead
        variant="display"
        title={t(signingUp ? 'account.createAccount.title' : 'account.signIn.welcomeBack')}
        body={t(signingUp ? 'account.email.signUpBody' : 'account.email.signInBody')}
      />
      <AddressField
        label={t('account.email.label')}
        value={email}
        onChangeText={(typed) => flow.set({ email: typed })}
        editable={!busy}
        onSubmitEditing={flow.sendLogin}
      />
      <Button disabled={busy || email.trim() === '' || waits} onPress={flow.sendLogin}>
        {busy ? t('account.sending') : idleLabel}
      </Button>
      <Footnote centered>{t('account.email.noPassword')}</Footnote>
      {signingUp && (
        <LegalLine
          onOpenFailed={() => flow.set({ failure: { text: t('settings.pageOpenFailed'), code: '' } })}
        />
      )}
    </>
  );
};

export const EmailFooter = ({ flow, state: { purpose, busy } }: StepProps) => (
  <AccountEntryLink
    intent={purpose}
    disabled={busy}
    onPress={() => flow.enterEmail(purpose === 'signup' ? 'signin' : 'signup')}
  />
);

const codeTitles: Record<string, TextKey> = {
  'delete-account': 'account.code.confirmTitle',
  'new-email': 'account.code.newEmailTitle',
  'change-email': 'account.code.currentEmailTitle',
};

const leaveLabels: Record<string, TextKey> = {
  'delete-account': 'common.cancel',
  'change-email': 'account.code.backToChangeEmail',
};

export const CodeStep = ({ flow, state }: StepProps) => {
  const { challenge, code, busy, countdown, codeExpired } = state;
  if (!challenge) return null;
  const { purpose, email, delivery } = challenge;
  const signsIn = purpose === 'signin' || purpose === 'signup';
  const editable = !busy && !codeExpired;
  const enter = (digits: string) => flow.set({ code: digits });
  const submitLabel = signsIn ? 'account.code.verifyAndContinue' : 'account.code.verifyAndContinueShort';
  const sentTo =
    delivery === 'local'
      ? `Development mode: your code is in the API terminal. No email has been sent.\n${email}`
      : t('account.code.sentTo', { email });
  return (
    <>
      <Lead
        variant={signsIn ? 'display' : 'title'}
        title={t(codeTitles[purpose] ?? 'account.code.title')}
        body={sentTo}
      />
      {signsIn ? (
        <WelcomeCodeInput value={code} onChange={enter} editable={editable} onSubmit={flow.verify} />
      ) : (
        <Field
          label={t('account.code.label')}
          value={code}
          onChangeText={(typed) => enter(codeDigits(typed))}
          keyboardType="number-pad"
          autoComplete="one-time-code"
          editable={editable}
          onSubmitEditing={flow.verify}
        />
      )}
      {codeExpired && <Footnote>{t('account.code.expiredHint')}</Footnote>}
      {!codeExpired && !signsIn && <Footnote>{t('account.code.expiryHint')}</Footnote>}
      <Button disabled={busy || code.length !== 6 || codeExpired} onPress={flow.verify}>
        {t(busy ? 'account.code.verifying' : submitLabel)}
      </Button>
      <TextAction disabled={busy || countdown > 0} onPress={flow.resend}>
        {countdown > 0 ? resendLabel(countdown) : t('account.code.resend')}
      </TextAction>
      <TextAction disabled={busy} onPress={flow.changeAddress}>
        {t(leaveLabels[purpose] ?? 'account.code.changeEmail')}
      </TextAction>
    </>
  );
};
