/** For what is covered or away: neither finger, screen reader nor a browser's keyboard gets to it. */
export const outOfReach = { pointerEvents: 'none', 'aria-hidden': true, inert: true } as const;
