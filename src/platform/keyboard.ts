import { Keyboard } from 'react-native';

/** Tells where the on-screen keyboard begins, measured from the window's top; null while it is away. */
export const followKeyboardTop = (listener: (top: number | null) => void): (() => void) => {
  const listeners = [
    Keyboard.addListener('keyboardDidShow', ({ endCoordinates }) => listener(endCoordinates.screenY)),
    Keyboard.addListener('keyboardDidHide', () => listener(null)),
  ];
  const shown = Keyboard.metrics();
  if (shown) listener(shown.screenY);
  return () => {
    for (const { remove } of listeners) remove();
  };
};
