import { createContext, useContext } from 'react';
import { useStore } from '@/state';
import type { SyncEngine } from '../engine/SyncEngine';
import type { SyncView } from '../engine/syncView';
import { syncEngine } from './syncEngine';

export interface ChoicePresence {
  /** Whether the user is being asked what becomes of the device's data. */
  choicePresented: boolean;
  setChoicePresented(presented: boolean): void;
}

export const ChoicePresenceContext = createContext<ChoicePresence>({
  choicePresented: false,
  setChoicePresented: () => undefined,
});

/** The state of the sync, and the engine itself. */
export const useCloudSync = (): SyncView & ChoicePresence & { engine: SyncEngine } => {
  const presence = useContext(ChoicePresenceContext);
  return { ...useStore(syncEngine), ...presence, engine: syncEngine };
};
