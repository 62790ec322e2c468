import {
  createContext,
  type PropsWithChildren,
  useContext,
  useEffect,
  useLayoutEffect,
  useState,
} from 'react';
import { onForeground } from '@/platform/foreground';
import { registerResetDrain } from '@/preferences';
import { useStore } from '@/state';
import { discardDayPhoto } from '../photos/dayPhotos';
import { localRepository } from '../repository/localRepository';
import { createDaysStore, type DaysView } from './daysStore';

const DaysContext = createContext<DaysView | null>(null);

export const DaysProvider = ({ children }: PropsWithChildren) => {
  const [store] = useState(() => createDaysStore(localRepository, discardDayPhoto));
  const view = useStore(store);
  useEffect(() => store.start(), [store]);
  // Before the first press can come: a reset waits for what is registered then.
  useLayoutEffect(() => registerResetDrain(store.drained), [store]);
  useEffect(() => onForeground(() => void store.snapshot().reload()), [store]);
  return <DaysContext value={view}>{children}</DaysContext>;
};

export const useDays = (): DaysView => {
  const view = useContext(DaysContext);
  if (!view) throw new Error('DaysProvider missing.');
  return view;
};
