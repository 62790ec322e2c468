import { useState } from 'react';
import { useAccount } from '@/session';
import { SheetPresence, useAnySheetVisible } from '@/ui';
import { useCloudSync } from '../../provider/useCloudSync';
import { AccountDataChoiceSheet } from './AccountDataChoiceSheet';

const OwnQuestion = () => {
  const { choice, choicePresented } = useCloudSync();
  const isCovered = useAnySheetVisible();
  const [asked, setAsked] = useState<'not yet' | 'now' | 'before'>('not yet');
  if (asked === 'not yet' && choice && !choicePresented && !isCovered) setAsked('now');
  return (
    <SheetPresence value={asked === 'now'}>
      {() => <AccountDataChoiceSheet onClose={() => setAsked('before')} />}
    </SheetPresence>
  );
};

/**
 * Asks by itself, once after a sign-in or start, what becomes of data that are not the account's: they may be somebody
 * else's. Put off, the question waits behind the indicator.
 */
export const AccountDataQuestion = () => {
  const { account, generation } = useAccount();
  return account && <OwnQuestion key={`${generation}:${account.user.id}`} />;
};
