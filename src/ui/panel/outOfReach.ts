/**
 * For a page that is covered or away: neither finger, screen reader nor a browser's keyboard gets to it. The
 * phone ignores the last of these props.
 */
export const outOfReach = { pointerEvents: 'none', 'aria-hidden': true, inert: true } as const;

/** The second tap of a double one must not press what the first has just brought there. */
const untilArrived = { pointerEvents: 'box-only' } as const;

/** Who gets to a page that comes and goes. */
export const reachOf = (visible: boolean, arrived: boolean) => {
  if (!visible) return outOfReach;
  return arrived ? null : untilArrived;
};
