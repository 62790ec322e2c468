import { requireOptionalNativeModule } from 'expo';
import type { ReminderModule } from './reminderContract';

/** Null in an app that was built without it. */
export const reminderModule = requireOptionalNativeModule<ReminderModule>('ZolviReminders');
