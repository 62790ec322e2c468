import { t } from '@/i18n';
import { useCloudSync } from '@/sync';
import { ConfirmationSheet, ConfirmationText } from '@/ui';
import { useDeviceReset } from '../reset/DeviceResetProvider';

/** Asks before the device is emptied, and tells what the cloud doesn't have yet. */
export const SignOutConfirmation = ({ onCancel }: { onCancel: () => void }) => {
  const { pending } = useCloudSync();
  const { signOutAndClear } = useDeviceReset();
  return (
    <ConfirmationSheet
      title={t('me.signOut.title')}
      destructive={false}
      confirmLabel={t('me.signOut')}
      onConfirm={() => signOutAndClear()}
      onCancel={onCancel}
    >
      <ConfirmationText>{t('me.signOut.body')}</ConfirmationText>
      {pending > 0 && (
        <ConfirmationText tone="danger">{t('me.signOut.pending', { count: pending })}</ConfirmationText>
      )}
    </ConfirmationSheet>
  );
};
