import { useContext, useEffect, useMemo } from 'react';
import type { ScheduleItem } from '@/core';
import { t } from '@/i18n';
import { type DraftPreview, DraftPreviewContext } from '@/schedule';

export type DraftFields = Pick<
  ScheduleItem,
  | 'title'
  | 'location'
  | 'date'
  | 'startMinute'
  | 'duration'
  | 'allDay'
  | 'itemType'
  | 'categoryId'
  | 'colorId'
  | 'timeZone'
  | 'linkedEventId'
> & { id?: string; originalId?: string };

/**
 * The draft as a one-off item, for the hour grid to show where it would land. The grid has no place for all-day items,
 * and a reminder that follows an event has none of its own.
 */
export function draftPreview({ originalId, linkedEventId, ...fields }: DraftFields): DraftPreview | null {
  if (fields.allDay || linkedEventId) return null;
  return {
    ...(originalId !== undefined && { originalId }),
    event: {
      ...fields,
      id: fields.id ?? 'draft',
      title: fields.title.trim() || t('editor.untitledEvent'),
      repeat: { frequency: 'none' },
      reminders: [],
    },
  };
}

export function useReportDraft(fields: DraftFields, enabled: boolean): void {
  const report = useContext(DraftPreviewContext);
  const { id, title, location, date, startMinute, duration, allDay, itemType } = fields;
  const { categoryId, colorId, timeZone, linkedEventId, originalId } = fields;
  const preview = useMemo(
    () =>
      enabled
        ? draftPreview({
            id,
            title,
            location,
            date,
            startMinute,
            duration,
            allDay,
            itemType,
            categoryId,
            colorId,
            timeZone,
            linkedEventId,
            originalId,
          })
        : null,
    [
      enabled,
      id,
      title,
      location,
      date,
      startMinute,
      duration,
      allDay,
      itemType,
      categoryId,
      colorId,
      timeZone,
      linkedEventId,
      originalId,
    ],
  );
  useEffect(() => report?.(preview), [report, preview]);
  useEffect(() => () => report?.(null), [report]);
}
