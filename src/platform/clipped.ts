/** Cuts off what lies outside a view. */
export const clipped: object = { overflow: 'hidden' };
