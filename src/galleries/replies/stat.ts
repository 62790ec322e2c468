/*
 * Builds result cards for one weekly lecture whose series has come to different points. stat makes
 * the event and attaches the progress to its row; the helpers below describe single dates that
 * were removed, moved or changed.
 */
import type { DateKey } from '@/core';
import type { B2SeriesProgress, SyncCategory } from '@/data/schemas';
import { type ItemRow, sampleItem, sampleRow } from '../sampleRecords';
import { ZONE } from './agendaSamples';
import { type Samples, samplesOf } from './samples';

const study: SyncCategory = { id: 'study', name: 'Study', colorId: 'lavender', colorMode: 'fixed' };

/** A lecture on Tuesdays and Thursdays, with how far its series has come. */
export const stat = (series: B2SeriesProgress, startDate: DateKey = '2026-09-01'): ItemRow => {
  // The repeat gets an end date only when the progress says how many are left, so event and
  // progress agree on whether the series ends.
  const lecture = sampleItem({
    id: 'stat',
    title: 'STAT 134',
    location: 'Evans Hall',
    date: startDate,
    startMinute: 600,
    duration: 75,
    timeZone: ZONE,
    repeat: {
      frequency: 'weekly',
      interval: 1,
      weekdays: [2, 4],
      ...(series.left !== undefined && { until: '2026-12-10' }),
    },
  });
  // This date stays the same for each card; startDate moves only the beginning of the series.
  return sampleRow(lecture, study, '2026-10-27', { series });
};

/**
 * The new date sits inside to, so spreading this beside a date leaves the original date of the
 * lecture in place.
 */
const movedTo = (date: DateKey, start: number, end: number) => ({
  kind: 'moved' as const,
  to: { date, start, end, timeZone: ZONE },
});

const removed = { kind: 'removed' as const };
/**
 * Still 75 minutes long, from 9:00 to 10:15. The long series uses it for two dates.
 */
const moved = movedTo('2026-12-01', 540, 615);
const changed = { kind: 'changed' as const };

export const seriesCards: Samples<ItemRow> = samplesOf({
  Series: stat({
    past: 18,
    left: 10,
    changes: [
      { date: '2026-10-01', ...removed },
      { date: '2026-11-24', ...movedTo('2026-11-24', 840, 915) },
    ],
  }),
  'Long series': stat(
    {
      past: 52,
      left: 30,
      changes: [
        { date: '2026-02-03', ...removed },
        { date: '2026-03-10', ...moved },
        { date: '2026-04-02', ...changed },
        { date: '2026-05-12', ...removed },
        { date: '2026-06-04', ...moved },
        { date: '2026-07-07', ...changed },
        { date: '2026-08-13', ...removed },
      ],
    },
    '2026-01-06',
  ),
  'No end date': stat({ past: 16, changes: [] }),
});
