/** How a header shows its title: whole, in its short form, or whole on a line of its own. */
export type HeaderForm = 'full' | 'compact' | 'stacked';

const GAP = 8;

/** Room for the sync indicator. */
const RESERVE = 44;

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
