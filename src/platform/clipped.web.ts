/**
 * Cuts off what lies outside a view. What is only hidden there, a browser scrolls into sight when it takes the focus,
 * and a page that is still sliding in would stay out of its place.
 */
export const clipped: object = { overflow: 'clip' };
