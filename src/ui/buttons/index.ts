export { Button, type ButtonProps, Pill, type PillProps, TextButton, type TextButtonProps } from './Button';
export { Icon, type IconName, type IconProps } from './Icon';
export { IconButton, type IconButtonProps } from './IconButton';
export {
  PRESSED_CARD_OPACITY,
  PRESSED_OPACITY,
  PressableOpacity,
  type PressableOpacityProps,
  usePressFeedback,
} from './pressFeedback';
