import type { UserContext } from '../calls/call';

/** Whose assistant, and when. */
export type AssistantContext = Pick<UserContext, 'database' | 'userId' | 'now'>;
