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
  const timeHeight = TIME_GAP + TIME_LINE * timeLines;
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

interface BlockTimes {
  height: number;
  duration: number;
  twelveHours: boolean;
  narrow: boolean;
}

export interface BlockFaceForm {
  layout: BlockFaceLayout;
  /** Start and end on a line each, on one line together, or the start alone. */
  times: 'lines' | 'range' | 'start';
}

/** The form of a block: long clock texts and narrow blocks give start and end a line each where that fits. */
export function blockFaceForm({ height, duration, twelveHours, narrow }: BlockTimes): BlockFaceForm {
  if ((twelveHours && duration >= 60) || narrow) {
    const layout = blockFaceLayout(height, 2);
    if (!layout.compact) return { layout, times: 'lines' };
  }
  return { layout: blockFaceLayout(height), times: twelveHours || narrow ? 'start' : 'range' };
}
