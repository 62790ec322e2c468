import { useState } from 'react';
import { t } from '@/i18n';
import { ConfirmationSheet, ConfirmationText } from '@/ui';

interface NewConversationSheetProps {
  /** Fails with the text to show. */
  onStart: () => Promise<void>;
  onClose: () => void;
}

/** Asks before the conversation is cleared. */
export const NewConversationSheet = ({ onStart, onClose }: NewConversationSheetProps) => {
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState('');
  const start = async (): Promise<void> => {
    setBusy(true);
    setError('');
    try {
      await onStart();
      onClose();
    } catch (failure) {
      setError(failure instanceof Error ? failure.message : t('ask.newConversation.clearFailed'));
    }
    setBusy(false);
  };
  return (
    <ConfirmationSheet
      title={t('zolvi.chat.newTitle')}
      destructive={false}
      confirmLabel={t('zolvi.chat.newConfirm')}
      busy={busy}
      onConfirm={() => void start()}
      onCancel={onClose}
    >
      <ConfirmationText>{t('zolvi.chat.newBody')}</ConfirmationText>
      {error !== '' && (
        <ConfirmationText alert tone="danger">
          {error}
        </ConfirmationText>
      )}
    </ConfirmationSheet>
  );
};
