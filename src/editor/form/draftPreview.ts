import { useContext, useEffect, useRef } from 'react';
import { stableStringify } from '@/core';
import { t } from '@/i18n';
import { type DraftPreview, DraftPreviewContext } from '@/items';
import type { EventDraft } from './eventDraft';
import type { FormSubject } from './formSubject';

/**
 * The draft as a one-off item, for the hour grid to show where it would land. The grid has no place for all-day items,
 * and a reminder that follows an event has none of its own.
 */
export function draftPreview(draft: EventDraft, { target, source }: FormSubject): DraftPreview | null {
  if (draft.allDay || source?.linkedEventId) return null;
  return {
    ...(target && { originalId: target.occurrenceId }),
    event: {
      id: target?.id ?? 'draft',
      title: draft.title.trim() || t('editor.untitledEvent'),
      location: draft.location,
      date: draft.eventDate,
      startMinute: draft.startMinute,
      duration: draft.duration,
      allDay: draft.allDay,
      itemType: draft.itemType,
      categoryId: draft.categoryId,
      colorId: draft.colorId,
      timeZone: draft.timeZone,
      repeat: { frequency: 'none' },
      reminders: [],
    },
  };
}

/** Lets the screen around the form show the draft; told anew only when it looks different. */
export function useReportDraft(draft: EventDraft, subject: FormSubject, enabled: boolean): void {
  const report = useContext(DraftPreviewContext);
  const preview = enabled ? draftPreview(draft, subject) : null;
  const reported = useRef<string | null>(null);
  useEffect(() => {
    const text = stableStringify(preview);
    if (text === reported.current) return;
    reported.current = text;
    report?.(preview);
  }, [report, preview]);
  useEffect(
    () => () => {
      reported.current = null;
      report?.(null);
    },
    [report],
  );
}
