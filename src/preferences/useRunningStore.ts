import { useEffect, useLayoutEffect } from 'react';
import { type Store, useStore } from '@/state';
import { registerResetDrain } from './resetDrains';

/** Runs a store as long as the component is there, and gives its present value. A device reset waits for it. */
export function useRunningStore<View>(store: Store<View>): View {
  useEffect(() => store.start(), [store]);
  // Before the first press can come: a reset waits for what is registered then.
  useLayoutEffect(() => registerResetDrain(store.drained), [store]);
  return useStore(store);
}
