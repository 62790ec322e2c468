import type { ComponentType } from 'react';
import { t } from '@/i18n';
import { useAccount } from '@/session';
import { useCloudSync } from '@/sync';
import { Button, ConfirmationSheet, ConfirmationText, Sheet, SheetPresence } from '@/ui';
import { accountAddress } from '../me/accountAddress';
import type { AccountFlowProps } from './AccountFlow';
import type { StepProps } from './entrySteps';

interface ProviderDialogProps {
  provider: string;
  onClose: () => void;
}

const ProviderDialog = ({ provider, onClose }: ProviderDialogProps) => (
  <Sheet
    visible
    title={t('account.methods.providerTitle', { provider })}
    onClose={onClose}
    footer={
      <Button secondary onPress={onClose}>
        {t('account.dialog.gotIt')}
      </Button>
    }
  >
    <ConfirmationText>{t('account.methods.providerBody', { provider })}</ConfirmationText>
  </Sheet>
);

const texts = {
  switch: { title: 'account.switch.title', confirm: 'account.switch.confirm', body: 'account.switch.body' },
  out: { title: 'account.signOut.title', confirm: 'account.signOut.confirm', body: 'account.signOut.body' },
} as const;

const LeaveConfirmation = ({ flow, state, kind }: StepProps & { kind: 'switch' | 'out' }) => {
  const { account } = useAccount();
  const { pending } = useCloudSync();
  const { title, confirm, body } = texts[kind];
  return (
    <ConfirmationSheet
      title={t(title)}
      destructive={false}
      confirmLabel={t(confirm)}
      busy={state.busy}
      busyLabel={t('account.signOut.busy')}
      onConfirm={flow.signOut}
      onCancel={() => {
        if (!state.busy) flow.set({ confirming: null });
      }}
    >
      <ConfirmationText tone="ink">{account && accountAddress(account.user)}</ConfirmationText>
      <ConfirmationText>{t(body)}</ConfirmationText>
      <ConfirmationText>
        {pending > 0
          ? t('account.signOut.syncPausesPending', { count: pending })
          : t('account.signOut.syncPauses')}
      </ConfirmationText>
      {state.failure && (
        <ConfirmationText tone="danger" alert>
          {state.failure.text}
        </ConfirmationText>
      )}
    </ConfirmationSheet>
  );
};

interface FlowOverlaysProps extends StepProps {
  /** The flow itself, which does its tasks in a sheet over the page. */
  Flow: ComponentType<AccountFlowProps>;
}

/** What stands over the flow's step. */
export const FlowOverlays = ({ flow, state, Flow }: FlowOverlaysProps) => (
  <>
    <SheetPresence value={state.provider}>
      {(provider) => <ProviderDialog provider={provider} onClose={() => flow.set({ provider: null })} />}
    </SheetPresence>
    <SheetPresence value={state.confirming}>
      {(kind) => <LeaveConfirmation flow={flow} state={state} kind={kind} />}
    </SheetPresence>
    <SheetPresence value={state.overlay}>
      {(task) => (
        <Flow
          initial={task}
          onClose={() => flow.set({ overlay: null })}
          onNotice={(notice) => flow.set({ notice })}
        />
      )}
    </SheetPresence>
  </>
);
