import { View } from 'react-native';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { useAccount } from '@/session';
import { spacing } from '@/theme';
import { Button, ConfirmationActions } from '@/ui';
import { AccountIdentity } from '../me/AccountIdentity';
import { mailAddress } from '../me/accountAddress';
import { AddressField, type StepProps } from './entrySteps';
import { Footnote, Lead, Notice, Row, TextAction } from './flowPieces';
import { isEmailAddress } from './flowSteps';

export const AccountStep = ({ flow }: StepProps) => {
  const { colors } = usePreferences();
  const { account } = useAccount();
  const hasMail = account !== null && mailAddress(account.user) !== '';
  return (
    <>
      <AccountIdentity />
      <View>
        <Row
          label={t('account.row.methods')}
          value={t(hasMail ? 'account.row.methods.value' : 'phoneAuth.profile.phone')}
          onPress={() => flow.go('methods')}
        />
        <View style={{ height: 1, backgroundColor: colors.line }} />
        <Row label={t('account.row.switch')} onPress={() => flow.set({ confirming: 'switch' })} />
        <Row label={t('account.row.signOut')} onPress={() => flow.set({ confirming: 'out' })} />
      </View>
      <View style={{ flexGrow: 1, justifyContent: 'flex-end', paddingTop: spacing.xxl }}>
        <Row danger label={t('account.row.delete')} onPress={() => flow.startOver('delete')} />
      </View>
    </>
  );
};

/** The e-mail address of the account, where it has one. */
const AddressNotice = ({ title }: { title: string }) => {
  const { account } = useAccount();
  const address = account && mailAddress(account.user);
  return address ? <Notice title={title}>{address}</Notice> : null;
};

export const MethodsStep = ({ flow }: StepProps) => (
  <>
    <AccountIdentity />
    <AddressNotice title={t('account.methods.emailConnected')} />
    <View>
      <Row label={t('account.methods.changeEmail')} onPress={() => flow.startOver('change-email')} />
      {(['Apple', 'Google'] as const).map((provider) => (
        <Row
          key={provider}
          label={provider}
          value={t('account.methods.connect')}
          onPress={() => flow.set({ provider })}
        />
      ))}
    </View>
    <Footnote>{t('account.methods.footnote')}</Footnote>
  </>
);

export const ChangeEmailStep = ({ flow, state: { newEmail, busy, grantValid } }: StepProps) => {
  const sendLabel = grantValid ? 'account.changeEmail.sendToNew' : 'account.changeEmail.verifyAndSend';
  return (
    <>
      <Lead title={t('account.changeEmail.heading')} body={t('account.changeEmail.body')} />
      <AddressNotice title={t('account.changeEmail.current')} />
      <AddressField
        label={t('account.changeEmail.newLabel')}
        value={newEmail}
        onChangeText={(typed) => flow.set({ newEmail: typed })}
        editable={!busy}
      />
      <Button disabled={busy || !isEmailAddress(newEmail)} onPress={flow.sendEmailChange}>
        {t(busy ? 'account.sending' : sendLabel)}
      </Button>
      <Button secondary disabled={busy} onPress={() => flow.startOver('methods')}>
        {t('common.cancel')}
      </Button>
      <Footnote>{t('account.changeEmail.footnote')}</Footnote>
    </>
  );
};

const LocalContentNotice = () => (
  <Notice title={t('account.delete.localStays')}>{t('account.localContent')}</Notice>
);

export const DeleteStep = ({ flow, state: { busy } }: StepProps) => (
  <>
    <Lead title={t('account.delete.heading')} body={t('account.delete.body')} />
    <LocalContentNotice />
    <Button disabled={busy} onPress={flow.sendDeletion}>
      {t(busy ? 'account.sending' : 'account.delete.continue')}
    </Button>
    <Button secondary disabled={busy} onPress={() => flow.go('account')}>
      {t('account.delete.keep')}
    </Button>
  </>
);

export const DeleteConfirmStep = ({ flow, state: { grantValid } }: StepProps) => (
  <>
    <AccountIdentity />
    <Lead title={t('account.delete.confirmHeading')} body={t('account.delete.confirmBody')} />
    <LocalContentNotice />
    {!grantValid && (
      <TextAction onPress={() => flow.startOver('delete')}>{t('account.delete.verifyAgain')}</TextAction>
    )}
  </>
);

export const DeleteConfirmFooter = ({ flow, state: { busy, grantValid } }: StepProps) => (
  <ConfirmationActions
    busy={busy}
    disabled={!grantValid}
    confirmLabel={t('account.delete.confirm')}
    busyLabel={t('account.delete.deleting')}
    cancelLabel={t('account.delete.keep')}
    onConfirm={flow.deleteAccount}
    onCancel={() => flow.startOver('account')}
  />
);
