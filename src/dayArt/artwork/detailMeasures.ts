import type { MatterDay } from '@/core';
import { textColumns } from './textRoom';

export type ArtworkVariant = 'detail' | 'customize' | 'form';

/** The heights for which the variants are designed, at a width of 345. */
const designHeights: Record<ArtworkVariant, number> = { detail: 354, customize: 175, form: 108 };

const MOST_LINES = 3;
const LONG_TITLE = 60;

const repeats = ({ repeat = 'none' }: MatterDay): boolean => repeat !== 'none';

/** Whether a line for the icon and the badges stands above the title. */
export const hasHeader = (day: MatterDay): boolean => Boolean(day.icon) || day.pinned || repeats(day);

/** The lines that a title takes where nothing cuts it. */
function titleLines(title: string, width: number, variant: ArtworkVariant): number {
  const letter = variant === 'detail' ? 10 : 8;
  return Math.ceil(textColumns(title) / Math.max(12, Math.floor((width - 40) / letter)));
}

export const isLongTitle = (title: string, width: number): boolean =>
  title.length > LONG_TITLE || titleLines(title, width, 'detail') > MOST_LINES;

/** How large the shadow of texts on a photo is. */
export const shadowScale = (width: number, height: number, variant: ArtworkVariant): number =>
  Math.min(width / 345, height / designHeights[variant]);

interface Box {
  width: number;
  height: number;
  variant: ArtworkVariant;
  hasUnits: boolean;
  fontScale: number;
}

/** The height that a day's texts need, at least the wanted one. */
export function artworkHeight(day: MatterDay, { width, height, variant, hasUnits, fontScale }: Box): number {
  // Texts grow with the width, the room around them does not.
  const growth = Math.max(1, width / 345);
  const lines = Math.min(MOST_LINES, Math.max(1, titleLines(day.title, width, variant)));
  const isDetail = variant === 'detail';
  const around = isDetail ? 76 + (hasHeader(day) ? 34 : 0) + (hasUnits ? 36 : 0) : 40 + (day.icon ? 34 : 16);
  const texts = isDetail ? 164 + 28 * lines + (day.count === 'since' ? 22 : 0) : 75 + 22 * lines;
  return Math.max(height, around + texts * growth) * Math.max(1, fontScale);
}
