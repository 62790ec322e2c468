import { createContext } from 'react';
import type { ScheduleItem } from '@/core';

/** What an editing form shows of its draft on the timeline. */
export interface DraftPreview {
  /** The occurrence that is being edited; none for a new item. */
  originalId?: string;
  event: ScheduleItem;
}

type ReportDraft = (preview: DraftPreview | null) => void;

/** Takes the draft of the form that is open inside; without a provider nobody follows it. */
export const DraftPreviewContext = createContext<ReportDraft | null>(null);
