export { ActionButtons, type ActionButtonsProps, type SideAction } from './ActionButtons';
export { Badge, BadgeButton, type BadgeButtonProps, type BadgeProps } from './Badge';
export { type ColorOption, ColorSwatches, type ColorSwatchesProps } from './ColorSwatches';
export { type CheckState, InlineCheckbox, type InlineCheckboxProps } from './InlineCheckbox';
export { OptionTile, type OptionTileProps } from './OptionTile';
export { SegmentedControl, type SegmentedControlProps } from './SegmentedControl';
export {
  SelectionCard,
  type SelectionCardProps,
  SelectionIndicator,
  type SelectionIndicatorProps,
} from './SelectionCard';
export { Toggle, type ToggleProps } from './Toggle';
export { ValueSlider, type ValueSliderProps } from './ValueSlider';
