import { createMemoryNotifications } from './memoryNotifications';

/** Notifications as tests see them, allowed by the user. */
export const systemNotifications = createMemoryNotifications({
  permission: async () => 'granted',
  requestPermission: async () => 'granted',
});
