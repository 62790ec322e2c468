export { reminderTiming as relativeReminderTime } from '@/core';
