import { t } from '@/i18n';
import { ConfirmationSheet, ConfirmationText } from '@/ui';

export interface DiscardQuestionProps {
  title: string;
  /** What would be lost. */
  body: string;
  onDiscard: () => void;
  onKeep: () => void;
}

/** Asks before a page is left whose edits nobody has taken over. */
export const DiscardQuestion = ({ title, body, onDiscard, onKeep }: DiscardQuestionProps) => (
  <ConfirmationSheet
    title={title}
    destructive={false}
    confirmLabel={t('editor.discard.confirm')}
    cancelLabel={t('editor.discard.keepEditing')}
    onConfirm={onDiscard}
    onCancel={onKeep}
  >
    <ConfirmationText>{body}</ConfirmationText>
  </ConfirmationSheet>
);
