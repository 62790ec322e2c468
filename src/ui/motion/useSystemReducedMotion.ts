import { useEffect, useState } from 'react';
import { AccessibilityInfo } from 'react-native';
import { useReducedMotion } from 'react-native-reanimated';

/** Whether the system asks for reduced motion, also when that changes while the screen is shown. */
export function useSystemReducedMotion(): boolean {
  const [reduced, setReduced] = useState(useReducedMotion());
  useEffect(() => {
    let told = false;
    const subscription = AccessibilityInfo.addEventListener('reduceMotionChanged', (value) => {
      told = true;
      setReduced(value);
    });
    AccessibilityInfo.isReduceMotionEnabled().then(
      (value) => {
        // A change that came meanwhile is newer than this answer.
        if (!told) setReduced(value);
      },
      () => undefined,
    );
    return () => {
      told = true;
      subscription.remove();
    };
  }, []);
  return reduced;
}
