import { t } from '@/i18n';
import { useStore } from '@/state';
import { ConfirmationSheet, ConfirmationText, useHeldLeave } from '@/ui';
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
  // Followed here, so that the first letter does not draw the whole chat again.
  const isWritten = useStore(draft, (text) => !isBlank(text));
  const isSpoken = useStore(note, ({ phase }) => phase === 'recording' || phase === 'transcribing');
  const { asked, stay, leave } = useHeldLeave(locked || isWritten || isSpoken, locked);
  const discard = () => {
    stay();
    note.cancel().then(leave, leave);
  };
  return (
    <ConfirmationSheet
      visible={asked}
      title={t('zolvi.chat.discardTitle')}
      destructive={false}
      confirmLabel={t('zolvi.chat.discardConfirm')}
      cancelLabel={t('zolvi.chat.discardCancel')}
      onConfirm={discard}
      onCancel={stay}
    >
      <ConfirmationText>{t('zolvi.chat.discardBody')}</ConfirmationText>
    </ConfirmationSheet>
  );
};
