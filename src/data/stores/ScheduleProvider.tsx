import {
  createContext,
  type PropsWithChildren,
  useContext,
  useEffect,
  useLayoutEffect,
  useState,
} from 'react';
import { registerResetDrain, usePreferences } from '@/preferences';
import { useStore } from '@/state';
import { localRepository } from '../repository/localRepository';
import { createScheduleStore, type ScheduleView } from './scheduleStore';

const ScheduleContext = createContext<ScheduleView | null>(null);

export const ScheduleProvider = ({ children }: PropsWithChildren) => {
  const { zone } = usePreferences();
  const [store] = useState(() => createScheduleStore(localRepository, zone));
  const view = useStore(store);
  useEffect(() => store.start(), [store]);
  // Before the first press can come: a reset waits for what is registered then.
  useLayoutEffect(() => registerResetDrain(store.drained), [store]);
  return <ScheduleContext value={view}>{children}</ScheduleContext>;
};

export const useSchedule = (): ScheduleView => {
  const view = useContext(ScheduleContext);
  if (!view) throw new Error('ScheduleProvider missing.');
  return view;
};
