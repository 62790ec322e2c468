import { type ClockFormat, formatMinute } from '@/core';
import { t } from '@/i18n';
import { openTimeDialog } from '@/platform/timeDialog';
import { NavRow } from '../rows';
import { pickerDate, pickerMinute } from './pickerTimes';

/** Opens the system's time dialog; true since it has taken over. */
export function openSystemTimePicker(
  minute: number,
  format: ClockFormat,
  onChange: (minute: number) => void,
): boolean {
  openTimeDialog({
    time: pickerDate(minute),
    hours24: format === '24h',
    onChoose: (time) => onChange(pickerMinute(time)),
    texts: {
      title: t('editor.time.label'),
      hour: t('ui.timePicker.hour'),
      minute: t('ui.timePicker.minute'),
      am: t('ui.timePicker.am'),
      pm: t('ui.timePicker.pm'),
      done: t('common.done'),
      cancel: t('common.cancel'),
    },
  });
  return true;
}

interface TimePickerProps {
  value: number;
  format: ClockFormat;
  onChange: (minute: number) => void;
  /** Never called: the dialog gives valid times only. */
  onValidityChange?: (valid: boolean) => void;
}

/** A row that shows a time and lets it be changed. */
export const TimePicker = ({ value, format, onChange }: TimePickerProps) => (
  <NavRow label={formatMinute(value, format)} onPress={() => openSystemTimePicker(value, format, onChange)} />
);
