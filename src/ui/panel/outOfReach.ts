/**
 * For a page that is covered or away: neither finger, screen reader nor a browser's keyboard gets to it. The
 * phone ignores the last of these props.
 */
export const outOfReach = { pointerEvents: 'none', 'aria-hidden': true, inert: true } as const;
