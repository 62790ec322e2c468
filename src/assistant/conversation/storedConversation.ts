import { apiBaseUrl } from '@/session';

/** The keys under which a user's chat stands on the device; nobody signed in counts as "guest". */
export const conversationKey = (userId: string | undefined): string =>
  `wrenfold:assistant:b2:${apiBaseUrl}:${userId ?? 'guest'}`;

export const requestKey = (userId: string | undefined): string => `${conversationKey(userId)}:request`;
