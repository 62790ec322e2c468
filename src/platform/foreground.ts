import { AppState } from 'react-native';

/** Calls the listener each time the app comes back to the foreground; returns the function that ends it. */
export const onForeground = (listener: () => void): (() => void) => {
  const subscription = AppState.addEventListener('change', (state) => {
    if (state === 'active') listener();
  });
  return () => subscription.remove();
};

/** Tells now and at every change whether the app is on the screen, until the returned function is called. */
export const watchForeground = (listener: (active: boolean) => void): (() => void) => {
  const subscription = AppState.addEventListener('change', (state) => listener(state === 'active'));
  // Until the phone has told its state, the app has just been opened.
  listener((AppState.currentState ?? 'active') === 'active');
  return () => subscription.remove();
};
