import { useEffect } from 'react';
import { createPublished } from '@/state';

/** Whether the app's pages are there, so that one can be opened: only while somebody is signed in. */
export const stackShown = createPublished(false);

/** Called by the component that holds the pages. */
export const useStackShown = (): void =>
  useEffect(() => {
    stackShown.set(true);
    return () => stackShown.set(false);
  }, []);
