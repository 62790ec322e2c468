import { useState } from 'react';
import { useCloudSync } from '../../provider/useCloudSync';

/**
 * Whether the sync needs the user: a change is held up, or a copy of one waits to be restored. While the user's own try
 * is under way it stays as it was.
 */
export function useSyncTrouble(): boolean {
  const { status, recoverable } = useCloudSync();
  const [wasRetrying, setRetrying] = useState(false);
  const isRetrying = status === 'retrying' || (wasRetrying && status === 'syncing');
  if (isRetrying !== wasRetrying) setRetrying(isRetrying);
  return isRetrying || recoverable.length > 0;
}
