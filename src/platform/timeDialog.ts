import { DateTimePickerAndroid } from '@react-native-community/datetimepicker';

/**
 * Opens the system's dialog for a time of day; times are instants whose UTC clock is meant. The label is for systems
 * without a dialog of their own.
 */
export function openTimeDialog(
  time: Date,
  hours24: boolean,
  _confirmLabel: string,
  onChoose: (time: Date) => void,
): void {
  DateTimePickerAndroid.open({
    mode: 'time',
    value: time,
    is24Hour: hours24,
    // The phone's own zone must not shift the hour.
    timeZoneName: 'UTC',
    onChange: ({ type }, chosen) => {
      if (type === 'set' && chosen) onChoose(chosen);
    },
  });
}
