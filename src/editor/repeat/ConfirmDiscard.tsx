import { t } from '@/i18n';
import { ConfirmationSheet, ConfirmationText } from '@/ui';

export interface ConfirmDiscardProps {
  onDiscard: () => void;
  onKeep: () => void;
}

/** Asks before the edits of a rule's page are lost. */
export const ConfirmDiscard = ({ onDiscard, onKeep }: ConfirmDiscardProps) => (
  <ConfirmationSheet
    title={t('repeat.discard.title')}
    destructive={false}
    confirmLabel={t('editor.discard.confirm')}
    cancelLabel={t('editor.discard.keepEditing')}
    onConfirm={onDiscard}
    onCancel={onKeep}
  >
    <ConfirmationText>{t('repeat.discard.body')}</ConfirmationText>
  </ConfirmationSheet>
);
