/*
 * Keeps one schedule store per mounted provider and shares its current view through context;
 * `useSchedule` throws where no provider is above it.
 */
import { createContext, type PropsWithChildren, useContext, useState } from 'react';
import { usePreferences, useRunningStore } from '@/preferences';
import { localRepository } from '../repository/localRepository';
import { createScheduleStore, type ScheduleView } from './scheduleStore';

const ScheduleContext = createContext<ScheduleView | null>(null);

export const ScheduleProvider = ({ children }: PropsWithChildren) => {
  const { zone } = usePreferences();
  // The initializer runs on mount only, so a zone that changes later doesn't reach this store.
  const [store] = useState(() => createScheduleStore(localRepository, zone));
  const view = useRunningStore(store);
  return <ScheduleContext value={view}>{children}</ScheduleContext>;
};

export const useSchedule = (): ScheduleView => {
  const view = useContext(ScheduleContext);
  if (!view) throw new Error('ScheduleProvider missing.');
  return view;
};
