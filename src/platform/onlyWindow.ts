import { createPublished } from '@/state';

/** A phone has the app open once. */
export const openElsewhere = createPublished(false);
