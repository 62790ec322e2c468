import { useNavigation, usePreventRemove } from 'expo-router/react-navigation';
import { useEffect, useState } from 'react';
import { t } from '@/i18n';
import { holdBrowserBack } from '@/platform/browserBack';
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
  const [blocked, setBlocked] = useState<{ leave: () => void } | null>(null);
  // The router remembers that it has asked this page about the action.
  usePreventRemove(dirty, ({ data }) => setBlocked({ leave: () => navigation.dispatch(data.action) }));
  useEffect(() => {
    if (!dirty) return;
    return holdBrowserBack(
      () => navigation.isFocused(),
      (leave) => setBlocked({ leave }),
    );
  }, [dirty, navigation]);
  // Saved while the question was open: it must not come back with the next change.
  if (blocked && !dirty) setBlocked(null);

  const discard = () => {
    setBlocked(null);
    blocked?.leave();
  };
  return (
    <ConfirmationSheet
      visible={blocked !== null}
      title={discardNew ?? t('ui.discard.title')}
      destructive={false}
      confirmLabel={discardNew ? t('common.discard') : t('ui.discard.confirm')}
      cancelLabel={t('ui.discard.keepEditing')}
      onConfirm={discard}
      onCancel={() => setBlocked(null)}
    >
      <ConfirmationText>{discardNew ? t('ui.discard.newBody') : t('ui.discard.body')}</ConfirmationText>
    </ConfirmationSheet>
  );
};
