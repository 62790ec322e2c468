import { BackHandler } from 'react-native';

/** Calls the listener at each press of the phone's back key; true keeps the app open. */
export const onBackKey = (listener: () => boolean): (() => void) => {
  const subscription = BackHandler.addEventListener('hardwareBackPress', listener);
  return () => subscription.remove();
};
