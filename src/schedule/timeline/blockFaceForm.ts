import type { ClockFormat } from '@/core';

/** At both sides of a block's texts. */
export const PADDING = 8;
export const TITLE_LINE = 20;
export const TIME_LINE = 18;
const TIME_GAP = 3;

/** How a block's texts fit its height: on one line, or the title above its times. */
export type BlockFaceLayout =
  | { compact: true; paddingVertical: number }
  | {
      compact: false;
      paddingVertical: number;
      /** The most lines of the title that fit. */
      titleLines: number;
      /** The time lines with the space above them. */
      timeHeight: number;
      /** The height between the paddings. */
      inner: number;
    };

export function blockFaceLayout(height: number, timeLines = 1): BlockFaceLayout {
  const paddingVertical = height < 60 ? 6 : 8;
  const inner = height - 2 * paddingVertical;
  const timeHeight = timeLines === 0 ? 0 : TIME_GAP + TIME_LINE * timeLines;
  if (inner < TITLE_LINE + timeHeight) {
    return { compact: true, paddingVertical: Math.max(2, Math.min(8, (height - TITLE_LINE) / 2)) };
  }
  const titleLines = Math.max(1, Math.floor((inner - timeHeight) / TITLE_LINE));
  return { compact: false, paddingVertical, titleLines, timeHeight, inner };
}

/** The lines left for the place below a title of so many lines. */
export function locationLines(layout: BlockFaceLayout, titleLines: number): number {
  if (layout.compact) return 0;
  const free = layout.inner - titleLines * TITLE_LINE - layout.timeHeight;
  return Math.max(0, Math.min(2, Math.floor(free / TIME_LINE)));
}

/** What start and end need side by side. */
const RANGE_WIDTH = 76;
/** What one clock text needs. */
const CLOCK_WIDTH = { '24h': 36, '12h': 62 } as const;

interface BlockTimes {
  height: number;
  /** Between the paddings, in texts of the usual size. */
  width: number;
  duration: number;
  clock: ClockFormat;
}

export interface BlockFaceForm {
  layout: BlockFaceLayout;
  /** Start and end on a line each, on one line together, or the start alone; nothing where not even that fits. */
  times: 'lines' | 'range' | 'start' | 'none';
}

/** The form of a block: long clock texts and narrow blocks give start and end a line each where that fits. */
export function blockFaceForm({ height, width, duration, clock }: BlockTimes): BlockFaceForm {
  // In the narrowest columns a clock text takes the padding too.
  if (width + PADDING < CLOCK_WIDTH[clock]) return { layout: blockFaceLayout(height, 0), times: 'none' };
  const twelveHours = clock === '12h';
  const narrow = width < RANGE_WIDTH;
  if ((twelveHours && duration >= 60) || narrow) {
    const layout = blockFaceLayout(height, 2);
    if (!layout.compact) return { layout, times: 'lines' };
  }
  return { layout: blockFaceLayout(height), times: twelveHours || narrow ? 'start' : 'range' };
}
