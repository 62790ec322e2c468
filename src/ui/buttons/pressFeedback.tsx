import { useState } from 'react';
import { type GestureResponderEvent, Pressable, type PressableProps } from 'react-native';

export const PRESSED_OPACITY = 0.6;
export const PRESSED_CARD_OPACITY = 0.75;

/** Keeps the browser's focus ring off a fill as dark as the ring. */
export const focusGap = { outlineOffset: 2 };

type PressHandler = ((event: GestureResponderEvent) => void) | null;

/** Whether a finger is down, with the handlers that tell it; the caller's own are still called. */
export function usePressFeedback(onPressIn?: PressHandler, onPressOut?: PressHandler) {
  const [pressed, setPressed] = useState(false);
  return {
    pressed,
    onPressIn: (event: GestureResponderEvent): void => {
      setPressed(true);
      onPressIn?.(event);
    },
    onPressOut: (event: GestureResponderEvent): void => {
      setPressed(false);
      onPressOut?.(event);
    },
  };
}

interface PressableOpacityProps extends PressableProps {
  className?: string;
  pressedOpacity?: number;
}

/** A pressable that dims while a finger is down on it. */
export const PressableOpacity = ({
  pressedOpacity = PRESSED_OPACITY,
  style,
  onPressIn,
  onPressOut,
  disabled,
  ...others
}: PressableOpacityProps) => {
  const { pressed, ...handlers } = usePressFeedback(onPressIn, onPressOut);
  const dims = pressed && !disabled && { opacity: pressedOpacity };
  return (
    <Pressable
      {...others}
      {...handlers}
      disabled={disabled}
      style={typeof style === 'function' ? (state) => [style(state), dims] : [style, dims]}
    />
  );
};
