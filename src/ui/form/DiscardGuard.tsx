import { type NavigationAction, useNavigation, usePreventRemove } from 'expo-router/react-navigation';
import { useState } from 'react';
import { t } from '@/i18n';
import { ConfirmationSheet, ConfirmationText } from '../confirmation';

export interface DiscardGuardProps {
  /** Something typed is not saved yet. */
  dirty: boolean;
  /** The question to ask when the input would have made a new record. */
  discardNew?: string;
}

/** Asks before a page with unsaved input is left. */
export const DiscardGuard = ({ dirty, discardNew }: DiscardGuardProps) => {
  const navigation = useNavigation();
  const [pending, setPending] = useState<NavigationAction | null>(null);
  usePreventRemove(dirty, ({ data }) => setPending(data.action));
  // Saved while the question was open: it must not come back with the next change.
  if (pending && !dirty) setPending(null);

  const discard = () => {
    setPending(null);
    // The router knows that it has asked this page about the action.
    if (pending) navigation.dispatch(pending);
  };
  return (
    <ConfirmationSheet
      visible={pending !== null}
      title={discardNew ?? t('ui.discard.title')}
      destructive={false}
      confirmLabel={discardNew ? t('common.discard') : t('ui.discard.confirm')}
      cancelLabel={t('ui.discard.keepEditing')}
      onConfirm={discard}
      onCancel={() => setPending(null)}
    >
      <ConfirmationText>{discardNew ? t('ui.discard.newBody') : t('ui.discard.body')}</ConfirmationText>
    </ConfirmationSheet>
  );
};
