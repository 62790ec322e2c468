export { Button, type ButtonProps, Pill, TextButton } from './Button';
export { Icon, type IconName } from './Icon';
export { IconButton } from './IconButton';
export {
  PRESSED_CARD_OPACITY,
  PRESSED_OPACITY,
  PressableOpacity,
  usePressFeedback,
} from './pressFeedback';
