import { useNavigation, usePreventRemove } from 'expo-router/react-navigation';
import { useEffect, useState } from 'react';
import { t } from '@/i18n';
import { holdBrowserBack } from '@/platform/browserBack';
import { useStore } from '@/state';
import { ConfirmationSheet, ConfirmationText } from '@/ui';
import type { VoiceNote } from '../voice/voiceNote';
import { type Draft, isBlank } from './draft';

interface LeaveGuardProps {
  /** Changes are being saved: nobody leaves now. */
  locked: boolean;
  draft: Draft;
  note: VoiceNote;
}

/** Keeps what is not sent yet from being lost by any way out of the chat. */
export const LeaveGuard = ({ locked, draft, note }: LeaveGuardProps) => {
  const navigation = useNavigation();
  // Followed here, so that the first letter does not draw the whole chat again.
  const isWritten = useStore(draft, (text) => !isBlank(text));
  const isSpoken = useStore(note, ({ phase }) => phase === 'recording' || phase === 'transcribing');
  const [held, setHeld] = useState<{ leave: () => void } | null>(null);
  const isGuarded = locked || isWritten || isSpoken;
  usePreventRemove(isGuarded, ({ data }) => {
    if (!locked) setHeld({ leave: () => navigation.dispatch(data.action) });
  });
  useEffect(() => {
    if (!isGuarded) return;
    return holdBrowserBack(
      () => navigation.isFocused(),
      (leave) => {
        if (!locked) setHeld({ leave });
      },
    );
  }, [isGuarded, locked, navigation]);

  const discard = () => {
    setHeld(null);
    const leave = () => held?.leave();
    note.cancel().then(leave, leave);
  };
  return (
    <ConfirmationSheet
      visible={held !== null}
      title={t('zolvi.chat.discardTitle')}
      destructive={false}
      confirmLabel={t('zolvi.chat.discardConfirm')}
      cancelLabel={t('zolvi.chat.discardCancel')}
      onConfirm={discard}
      onCancel={() => setHeld(null)}
    >
      <ConfirmationText>{t('zolvi.chat.discardBody')}</ConfirmationText>
    </ConfirmationSheet>
  );
};
