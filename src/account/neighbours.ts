import { type ComponentType, createContext, type ReactNode, useContext, useSyncExternalStore } from 'react';

/** The part of the cloud sync's state that the account shows or follows. */
export interface AccountSyncView {
  status: string;
  /** Changes that the cloud doesn't have yet. */
  pending: number;
  /** Set while the user has to choose what happens to the data on this device. */
  choice: object | null;
}

export interface AccountSync {
  getSnapshot(): AccountSyncView;
  subscribe(listener: () => void): () => void;
  /** Runs once and ends whether or not it succeeded. */
  sync(): Promise<void>;
  pauseForDeletion(): void;
  resume(): void;
}

export interface AccountDataChoiceProps {
  onComplete: () => void;
  onLater: () => void;
  onBusyChange: (busy: boolean) => void;
  onFooterChange: (footer: ReactNode) => void;
}

/** What the account's pages show of subsystems that stand on the account themselves. */
export interface AccountNeighbours {
  sync: AccountSync;
  AccountDataChoiceContent: ComponentType<AccountDataChoiceProps>;
  InviteSheet: ComponentType<{ onClose: () => void }>;
}

const localOnly: AccountSyncView = { status: 'local-only', pending: 0, choice: null };

const AccountNeighboursContext = createContext<AccountNeighbours>({
  sync: {
    getSnapshot: () => localOnly,
    subscribe: () => () => undefined,
    sync: async () => undefined,
    pauseForDeletion: () => undefined,
    resume: () => undefined,
  },
  AccountDataChoiceContent: () => null,
  InviteSheet: () => null,
});

/** Filled by the shell; without it the device stands alone. */
export const AccountNeighboursProvider = AccountNeighboursContext;

export const useAccountNeighbours = (): AccountNeighbours => useContext(AccountNeighboursContext);

export const useAccountSync = (): AccountSyncView => {
  const { sync } = useAccountNeighbours();
  return useSyncExternalStore(sync.subscribe, sync.getSnapshot, sync.getSnapshot);
};
