export { CategoryChip, type CategoryChipProps } from './CategoryChip';
export { CategoryCreator, type CategoryCreatorProps } from './CategoryCreator';
export { ColorModePicker, type ColorModePickerProps } from './ColorModePicker';
export { ColorPicker, type ColorPickerProps } from './ColorPicker';
export { CustomerLinkField, type CustomerLinkFieldProps } from './CustomerLinkField';
export {
  type CustomerBook,
  CustomerBookProvider,
  type LinkableCustomer,
  useCustomerBook,
} from './customerBook';
export { DateSelection, type DateSelectionProps } from './DateSelection';
export { DurationSelection, type DurationSelectionProps } from './DurationSelection';
export { LinkedCustomerRow, type LinkedCustomerRowProps } from './LinkedCustomerRow';
export { SelectionRow, type SelectionRowProps } from './SelectionRow';
export { TimeSelection, type TimeSelectionProps } from './TimeSelection';
export { TimeZoneSelection, type TimeZoneSelectionProps } from './TimeZoneSelection';
export { timeZoneLabel } from './timeZones';
