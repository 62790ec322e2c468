import { useEffect } from 'react';
import { AccessibilityInfo } from 'react-native';
import { useReducedMotion } from 'react-native-reanimated';
import { createPublished, useStore } from '@/state';

/** What the system asks for, once it has told. */
const wish = createPublished<boolean | undefined>(undefined);

function listen(): () => void {
  let told = false;
  const subscription = AccessibilityInfo.addEventListener('reduceMotionChanged', (value) => {
    told = true;
    wish.set(value);
  });
  AccessibilityInfo.isReduceMotionEnabled().then(
    (value) => {
      // A change that came meanwhile is newer than this answer.
      if (!told) wish.set(value);
    },
    () => undefined,
  );
  return () => {
    told = true;
    subscription.remove();
  };
}

let listeners = 0;
let stopListening = (): void => undefined;

/** One subscription serves all: the browser's keeps every other one for good. */
function follow(): () => void {
  if (listeners++ === 0) stopListening = listen();
  return () => {
    if (--listeners === 0) stopListening();
  };
}

/** Whether the system asks for reduced motion, also when that changes while the screen is shown. */
export function useSystemReducedMotion(): boolean {
  const atStart = useReducedMotion();
  useEffect(follow, []);
  return useStore(wish) ?? atStart;
}
