/** The card with its rounded corners. */
export const CARD =
  'M6.65 3.38h11.22a2.82 2.82 0 0 1 2.82 2.81v11.22a3.34 3.34 0 0 1-3.34 3.35H6.17a2.82 2.82 0 0 1-2.82-2.82V6.68a3.3 3.3 0 0 1 3.3-3.3Z';

/** Its folded corner, as the line of the fold and as the area behind it. */
export const CORNER_LINE = 'M15.3 3.38v1.74a1.32 1.32 0 0 0 1.32 1.31h4.07';
export const CORNER_FILL = 'M15.3 3.38h2.57a2.82 2.82 0 0 1 2.82 2.81v.24h-4.07a1.32 1.32 0 0 1-1.32-1.31Z';

export const OUTLINE_STROKE = 1.65;
