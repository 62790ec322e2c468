import { formatMinute } from '@/core';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { openSystemTimePicker } from '@/ui';
import { SelectionRow } from './SelectionRow';

interface TimeSelectionProps {
  /** A minute of the day. */
  value: number;
  onChange: (minute: number) => void;
  label?: string;
}

export const TimeSelection = ({ value, onChange, label = t('editor.time.label') }: TimeSelectionProps) => {
  const { timeFormat } = usePreferences();
  return (
    <SelectionRow
      label={label}
      value={formatMinute(value, timeFormat)}
      onPress={() => openSystemTimePicker(value, timeFormat, onChange)}
    />
  );
};
