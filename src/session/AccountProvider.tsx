import { createContext, type PropsWithChildren, useContext, useEffect } from 'react';
import { onForeground } from '@/platform/foreground';
import { watchNetwork } from '@/platform/network';
import { useStore } from '@/state';
import type { AccountController, AccountSnapshot } from './AccountController';
import { accountController } from './account';

const AccountContext = createContext(accountController);

/** Starts the account and keeps it in step with the network and the app's returns to the foreground. */
export const AccountProvider = ({ children }: PropsWithChildren) => {
  useEffect(() => {
    const stopWatching = watchNetwork((online) => accountController.setOnline(online));
    void accountController.start();
    const stopListening = onForeground(() => void accountController.refresh());
    return () => {
      stopWatching();
      stopListening();
    };
  }, []);
  return <AccountContext value={accountController}>{children}</AccountContext>;
};

export const useAccount = (): AccountSnapshot & { controller: AccountController } => {
  const controller = useContext(AccountContext);
  return { ...useStore(controller), controller };
};
