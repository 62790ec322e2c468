import { useMemo } from 'react';
import type { Occurrence } from '@/core';
import { useSchedule } from '@/data';
import { usePreferences } from '@/preferences';
import { relatedScheduleOccurrence } from './relatedScheduleOccurrence';

/** The shown occurrence of the event that a linked reminder belongs to. */
export function useReminderParent(occurrence: Occurrence): Occurrence | undefined {
  const { events } = useSchedule();
  const { zone } = usePreferences();
  return useMemo(() => {
    const event = occurrence.linkedEventId && events.find(({ id }) => id === occurrence.linkedEventId);
    return event ? relatedScheduleOccurrence(occurrence, event, events, zone) : undefined;
  }, [occurrence, events, zone]);
}
