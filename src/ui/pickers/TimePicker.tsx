import { type ClockFormat, formatMinute } from '@/core';
import { t } from '@/i18n';
import { openTimeDialog } from '@/platform/timeDialog';
import { NavRow } from '../rows';
import { pickerDate, pickerMinute } from './pickerTimes';

/** Opens the system's time dialog; true since it has taken over. */
export function openSystemTimePicker(
  value: number,
  format: ClockFormat,
  onChange: (minute: number) => void,
): boolean {
  openTimeDialog(pickerDate(value), format === '24h', t('common.done'), (time) =>
    onChange(pickerMinute(time)),
  );
  return true;
}

export interface TimePickerProps {
  value: number;
  format: ClockFormat;
  onChange: (minute: number) => void;
}

/** A row that shows a time and lets it be changed. */
export const TimePicker = ({ value, format, onChange }: TimePickerProps) => (
  <NavRow label={formatMinute(value, format)} onPress={() => openSystemTimePicker(value, format, onChange)} />
);
