import type { ReminderModule } from './reminderContract';

/** Tests bring a module of their own. */
export const reminderModule: ReminderModule | null = null;
