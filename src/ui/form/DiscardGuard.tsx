import { t } from '@/i18n';
import { ConfirmationSheet, ConfirmationText } from '../confirmation';
import { useHeldLeave } from './useHeldLeave';

interface DiscardGuardProps {
  /** Something typed is not saved yet. */
  dirty: boolean;
  /** The question to ask when the input would have made a new record. */
  discardNew?: string;
}

/** Asks before a page with unsaved input is left. */
export const DiscardGuard = ({ dirty, discardNew }: DiscardGuardProps) => {
  const { asked, stay, leave } = useHeldLeave(dirty);
  return (
    <ConfirmationSheet
      visible={asked}
      title={discardNew ?? t('ui.discard.title')}
      destructive={false}
      confirmLabel={discardNew ? t('common.discard') : t('ui.discard.confirm')}
      cancelLabel={t('ui.discard.keepEditing')}
      onConfirm={leave}
      onCancel={stay}
    >
      <ConfirmationText>{discardNew ? t('ui.discard.newBody') : t('ui.discard.body')}</ConfirmationText>
    </ConfirmationSheet>
  );
};
