import { fakePhone } from './fakePhone.web';
import type { ReminderModule } from './reminderContract';

/** A browser has no alarms of its own. */
export const reminderModule: ReminderModule | null = fakePhone?.module ?? null;
