import { useNavigation, usePreventRemove } from 'expo-router/react-navigation';
import { useState } from 'react';
import { t } from '@/i18n';
import { ConfirmationSheet, ConfirmationText } from '../confirmation';

export interface DiscardGuardProps {
  /** Something typed is not saved yet. */
  dirty: boolean;
  /** The question to ask when the input would have made a new record. */
  discardNew?: string;
}

type RemovalAction = Parameters<Parameters<typeof usePreventRemove>[1]>[0]['data']['action'];

/** Asks before a page with unsaved input is left. */
export const DiscardGuard = ({ dirty, discardNew }: DiscardGuardProps) => {
  const navigation = useNavigation();
  const [pending, setPending] = useState<RemovalAction | null>(null);
  usePreventRemove(dirty, ({ data }) => setPending(data.action));
  const discard = () => {
    if (pending) navigation.dispatch(pending);
    setPending(null);
  };
  return (
    <ConfirmationSheet
      visible={pending !== null}
      title={discardNew ?? t('ui.discard.title')}
      confirmLabel={discardNew ? t('common.discard') : t('ui.discard.confirm')}
      cancelLabel={t('ui.discard.keepEditing')}
      onConfirm={discard}
      onCancel={() => setPending(null)}
    >
      <ConfirmationText>{discardNew ? t('ui.discard.newBody') : t('ui.discard.body')}</ConfirmationText>
    </ConfirmationSheet>
  );
};
