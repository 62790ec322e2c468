import { flipX } from '../text';

/** A pushed page stands a little above what lies at its leading side. */
export const pushShadow = { boxShadow: `${-2 * flipX}px 0px 12px rgba(0, 0, 0, 0.12)` };
