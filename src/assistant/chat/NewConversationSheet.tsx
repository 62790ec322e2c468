import { t } from '@/i18n';
import { ConfirmationSheet, ConfirmationText, useSubmit } from '@/ui';
import { failureText } from '@/wording';

const notClearedText = (failure: unknown): string =>
  failureText(failure, t('ask.newConversation.clearFailed'));

interface NewConversationSheetProps {
  /** Fails with the text to show. */
  onStart: () => Promise<void>;
  onClose: () => void;
}

/** Asks before the conversation is cleared. */
export const NewConversationSheet = ({ onStart, onClose }: NewConversationSheetProps) => {
  const { busy, error, submit } = useSubmit(onClose, notClearedText);
  return (
    <ConfirmationSheet
      title={t('zolvi.chat.newTitle')}
      destructive={false}
      confirmLabel={t('zolvi.chat.newConfirm')}
      busy={busy}
      onConfirm={() => submit(onStart)}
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
