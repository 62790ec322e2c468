/** How a header shows its title: whole, in its short form, or whole on a line of its own. */
export type HeaderForm = 'full' | 'compact' | 'stacked';

const GAP = 8;

/** Room for the sync indicator. */
const RESERVE = 44;

/** About as wide as a text will be, in times its size: Chinese letters are as wide as they are high. */
const roughWidth = (text: string): number =>
  [...text].reduce((width, letter) => width + (letter > '\u{2E80}' ? 1 : 0.6), 0);

interface UnmeasuredHeader {
  available: number;
  title: string;
  compactTitle: string;
  subtitle: string;
  titleSize: number;
  subtitleSize: number;
}

/** The form that a header most likely takes, so that it can stand before its texts are measured. */
export const expectedForm = (header: UnmeasuredHeader): HeaderForm =>
  headerLayout(
    header.available,
    header.titleSize * roughWidth(header.title),
    header.titleSize * roughWidth(header.compactTitle),
    header.subtitleSize * roughWidth(header.subtitle),
  );

/** The first form whose texts fit side by side into the width. */
export function headerLayout(
  available: number,
  full: number,
  compact: number,
  subtitle: number,
  reserve = RESERVE,
): HeaderForm {
  const beside = subtitle + (subtitle === 0 ? 0 : GAP) + reserve;
  if (full + beside <= available) return 'full';
  return compact + beside <= available ? 'compact' : 'stacked';
}
