import { useEffect, useEffectEvent } from 'react';
import { onBackKey } from '@/platform/backKey';

/** Lets the phone's back key do what a page's back button does, where no router does it. */
export const useBackKey = (onBack: (() => void) | undefined): void => {
  const goBack = useEffectEvent((): boolean => {
    onBack?.();
    return onBack !== undefined;
  });
  useEffect(() => onBackKey(() => goBack()), []);
};
