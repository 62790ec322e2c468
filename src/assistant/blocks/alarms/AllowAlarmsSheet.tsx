import { useState } from 'react';
import { t } from '@/i18n';
import { openAppSettings } from '@/platform/appSettings';
import { alarmPermission } from '@/reminders';
import { ConfirmationSheet, ConfirmationText, ErrorLine } from '@/ui';

interface AllowAlarmsSheetProps {
  /** Only the system's settings can allow alarms now. */
  isDenied: boolean;
  /** The phone's alarms are to be set again. */
  onAnswered: () => void;
  onClose: () => void;
}

/** Asks for the right to ring. */
export const AllowAlarmsSheet = ({ isDenied, onAnswered, onClose }: AllowAlarmsSheetProps) => {
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState('');
  const allow = async (): Promise<void> => {
    setBusy(true);
    setError('');
    try {
      if (isDenied) {
        await openAppSettings();
        onClose();
      } else {
        const permission = await alarmPermission(true);
        onAnswered();
        if (permission === 'granted') onClose();
        else setError(t('ask.alarm.notEnabled'));
      }
    } catch {
      setError(t('ask.alarm.enableFailed'));
    }
    setBusy(false);
  };
  return (
    <ConfirmationSheet
      title={t('ask.alarm.sheetTitle')}
      destructive={false}
      confirmLabel={t(isDenied ? 'common.openSettings' : 'ask.alarm.allow')}
      cancelLabel={t('common.notNow')}
      busy={busy}
      onConfirm={() => void allow()}
      onCancel={onClose}
    >
      <ConfirmationText>{t('ask.alarm.sheetBody')}</ConfirmationText>
      <ErrorLine text={error} />
    </ConfirmationSheet>
  );
};
