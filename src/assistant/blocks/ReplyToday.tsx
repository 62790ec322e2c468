import { createContext, type PropsWithChildren, useContext } from 'react';
import type { DateKey } from '@/core';
import { usePreferences } from '@/preferences';
import { useToday } from '@/ui';

const TodayContext = createContext<DateKey | null>(null);

/** Tells all reply blocks inside the date on the user's clock; each on its own would be drawn twice as it opens. */
export const ReplyToday = ({ children }: PropsWithChildren) => {
  const { zone } = usePreferences();
  return <TodayContext value={useToday(zone)}>{children}</TodayContext>;
};

export const useReplyToday = (): DateKey => {
  const today = useContext(TodayContext);
  if (!today) throw new Error('ReplyToday missing');
  return today;
};
