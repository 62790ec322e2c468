import { type PropsWithChildren, useContext, useMemo } from 'react';
import { EventEditor, EventForm, ScheduleDeletionSheet } from '@/editor';
import { ScheduleNeighboursProvider, ScreenNeighboursProvider } from '@/schedule';

/** Brings features together that must not know each other: the schedule's screens open the editors through here. */
export const Neighbours = ({ children }: PropsWithChildren) => {
  const alone = useContext(ScheduleNeighboursProvider);
  const schedule = useMemo(() => ({ ...alone, EventEditor, ScheduleDeletionSheet }), [alone]);
  const screensAlone = useContext(ScreenNeighboursProvider);
  const screens = useMemo(() => ({ ...screensAlone, EventForm }), [screensAlone]);
  return (
    <ScheduleNeighboursProvider value={schedule}>
      <ScreenNeighboursProvider value={screens}>{children}</ScreenNeighboursProvider>
    </ScheduleNeighboursProvider>
  );
};
