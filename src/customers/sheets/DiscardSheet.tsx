import { t } from '@/i18n';
import { ConfirmationSheet, ConfirmationText } from '@/ui';

interface DiscardSheetProps {
  visible: boolean;
  /** The question when the text would have made something new. */
  newTitle?: string;
  onDiscard: () => void;
  onKeep: () => void;
}

/** Asks before a sheet's unsaved text is lost. */
export const DiscardSheet = ({ visible, newTitle, onDiscard, onKeep }: DiscardSheetProps) => (
  <ConfirmationSheet
    visible={visible}
    title={newTitle ?? t('ui.discard.title')}
    destructive={false}
    confirmLabel={newTitle ? t('common.discard') : t('ui.discard.confirm')}
    cancelLabel={t('ui.discard.keepEditing')}
    onConfirm={onDiscard}
    onCancel={onKeep}
  >
    <ConfirmationText>{newTitle ? t('ui.discard.newBody') : t('ui.discard.body')}</ConfirmationText>
  </ConfirmationSheet>
);
