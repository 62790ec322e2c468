import { type PropsWithChildren, useEffect, useMemo, useRef, useState } from 'react';
import { localRepository, type SharedState, useCategories, useDays, useSchedule } from '@/data';
import { watchForeground } from '@/platform/foreground';
import { readNetwork, watchNetwork } from '@/platform/network';
import { useAccount } from '@/session';
import { useStore } from '@/state';
import { HeaderIndicatorContext } from '@/ui';
import { CloudSyncIndicator } from '../screens/indicator/CloudSyncIndicator';
import { startRuns } from './runScheduler';
import { syncEngine } from './syncEngine';
import { ChoicePresenceContext } from './useCloudSync';

const indicator = <CloudSyncIndicator />;

/** Whether all of the user's lists could be read. */
function useStoresReady(): boolean {
  const stores = [useSchedule(), useDays(), useCategories()];
  return stores.every(({ ready, error }) => ready && error === null);
}

/** Gives a synced account without any category its first ones. */
function usePresetCategories(isReady: boolean, userId: string | undefined): void {
  const { categories, initializePresets } = useCategories();
  const hasSynced = useStore(syncEngine, ({ lastSuccess }) => lastSuccess !== null);
  const asked = useRef<string | null>(null);
  const isEmpty = categories.length === 0;
  useEffect(() => {
    if (!isReady || !isEmpty || !hasSynced || !userId || asked.current === userId) return;
    asked.current = userId;
    initializePresets(['zolvi']).catch(() => {
      asked.current = null; // the next change of these conditions tries again
    });
  }, [isReady, isEmpty, hasSynced, userId, initializePresets]);
}

/** Keeps the count of unsent changes right while a run takes its time: a sign-out asks for it. */
const followRepository = (): (() => void) => {
  const show = (state: SharedState): void => syncEngine.showLocal(state);
  localRepository.read().then(show, () => undefined); // the first run reads it again
  return localRepository.subscribe(({ before, after }) => {
    if (after.outbox !== before.outbox || after.conflicts !== before.conflicts) show(after);
  });
};

/** Runs the sync for one account. */
const SyncRuns = () => {
  useEffect(
    () =>
      startRuns({
        engine: syncEngine,
        repository: localRepository,
        readNetwork,
        watchNetwork,
        watchForeground,
      }),
    [],
  );
  return null;
};

/** Keeps the account and this device in step while the app is open. */
export const CloudSyncProvider = ({ children }: PropsWithChildren) => {
  const { account, generation, ready: isAccountKnown } = useAccount();
  const userId = account?.user.id;
  const isReady = useStoresReady();
  const [choicePresented, setChoicePresented] = useState(false);
  usePresetCategories(isReady, userId);

  useEffect(followRepository, []);
  const presence = useMemo(() => ({ choicePresented, setChoicePresented }), [choicePresented]);
  return (
    <ChoicePresenceContext value={presence}>
      {isReady && isAccountKnown && <SyncRuns key={`${generation}:${userId}`} />}
      <HeaderIndicatorContext value={indicator}>{children}</HeaderIndicatorContext>
    </ChoicePresenceContext>
  );
};
