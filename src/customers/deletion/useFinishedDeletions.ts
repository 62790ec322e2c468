import { useEffect, useEffectEvent } from 'react';
import { useSchedule } from '@/data';
import { useAccount } from '@/session';
import { finishDeletions } from './customerDeletion';

/** Sees deletions to their end that were cut short, once it is known which customers there are; null until then. */
export function useFinishedDeletions(customers: readonly { id: string }[] | null): void {
  const { account } = useAccount();
  const { ready, setEvents } = useSchedule();
  const finish = useEffectEvent((known: readonly { id: string }[]) => {
    if (!account) return;
    // The next list brings the next try.
    finishDeletions({ userId: account.user.id, setEvents }, known).catch(() => undefined);
  });
  useEffect(() => {
    if (ready && customers) finish(customers);
  }, [ready, customers]);
}
