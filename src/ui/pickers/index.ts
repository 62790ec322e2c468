export { DatePicker, type DatePickerProps } from './DatePicker';
export { DayChoice, type DayChoiceProps, DayGrid } from './DayGrid';
export { inputMinute, pickerDate, pickerLocale, pickerMinute } from './pickerTimes';
export { openSystemTimePicker, TimePicker, type TimePickerProps } from './TimePicker';
