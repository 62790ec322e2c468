import { DateTimePickerAndroid } from '@react-native-community/datetimepicker';

interface TimeDialogTexts {
  title: string;
  hour: string;
  minute: string;
  am: string;
  pm: string;
  done: string;
  cancel: string;
}

export interface TimeDialogOptions {
  /** Its clock time in UTC is the one shown first. */
  time: Date;
  hours24: boolean;
  /** Called with the chosen clock time, again in UTC; not called when the user cancels. */
  onChoose: (time: Date) => void;
  /** For a dialog that has none of its own. */
  texts: TimeDialogTexts;
}

/** Opens the system's dialog for a time of the day. */
export const openTimeDialog = ({ time, hours24, onChoose }: TimeDialogOptions): void =>
  DateTimePickerAndroid.open({
    mode: 'time',
    value: time,
    is24Hour: hours24,
    timeZoneName: 'UTC',
    onValueChange: (_, chosen) => onChoose(chosen),
  });
