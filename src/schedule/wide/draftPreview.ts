import { createContext } from 'react';
import type { DraftPreview } from '../screenNeighbours';

type ReportDraft = (preview: DraftPreview | null) => void;

/** Takes the draft of the form that is open inside; without a provider nobody follows it. */
export const DraftPreviewContext = createContext<ReportDraft | null>(null);
