import * as keyValue from '@/platform/keyValue';

/**
 * The customers whose deletion was asked for on this device and not seen to its end: one may be gone from the service
 * while its reminders still ring here.
 */
export const createUnfinishedDeletions = (
  store: Pick<typeof keyValue, 'allKeys' | 'setItem' | 'removeItem'>,
) => {
  const prefix = (userId: string): string => `wrenfold:customer-deletion:v1:${userId}:`;
  return {
    begin: (userId: string, customerId: string): Promise<void> =>
      store.setItem(prefix(userId) + customerId, '1'),

    end: (userId: string, customerId: string): Promise<void> => store.removeItem(prefix(userId) + customerId),

    async list(userId: string): Promise<string[]> {
      const keys = await store.allKeys();
      return keys
        .filter((key) => key.startsWith(prefix(userId)))
        .map((key) => key.slice(prefix(userId).length));
    },
  };
};

export const unfinishedDeletions = createUnfinishedDeletions(keyValue);
