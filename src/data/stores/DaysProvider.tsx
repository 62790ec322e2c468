/*
 * Holds one days store for as long as the provider is mounted and passes its current view down
 * through context, which `useDays` reads and refuses to do without.
 */
import { createContext, type PropsWithChildren, useContext, useEffect, useState } from 'react';
import { onForeground } from '@/platform/foreground';
import { useRunningStore } from '@/preferences';
import { discardDayPhoto } from '../photos/dayPhotos';
import { localRepository } from '../repository/localRepository';
import { createDaysStore, type DaysView } from './daysStore';

const DaysContext = createContext<DaysView | null>(null);

export const DaysProvider = ({ children }: PropsWithChildren) => {
  const [store] = useState(() => createDaysStore(localRepository, discardDayPhoto));
  const view = useRunningStore(store);
  // `store` never changes, so one foreground listener lasts until unmount; `reload` comes from the
  // view current at that moment.
  useEffect(() => onForeground(() => void store.snapshot().reload()), [store]);
  return <DaysContext value={view}>{children}</DaysContext>;
};

export const useDays = (): DaysView => {
  const view = useContext(DaysContext);
  if (!view) throw new Error('DaysProvider missing.');
  return view;
};
