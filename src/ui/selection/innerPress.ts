import type { GestureResponderEvent } from 'react-native';

/** A press on a control inside a pressable must not reach what lies around it. */
export const innerPress = (press: (() => void) | undefined) => (event: GestureResponderEvent) => {
  event.stopPropagation();
  press?.();
};
