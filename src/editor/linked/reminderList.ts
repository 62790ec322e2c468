import type { ScheduleItem } from '@/core';
import { REMINDER_OFFSETS } from '../form/reminderOffsets';

const presets: readonly (number | undefined)[] = REMINDER_OFFSETS;

export const hasPresetOffset = ({ reminderOffsetMinutes }: ScheduleItem): boolean =>
  reminderOffsetMinutes !== undefined && presets.includes(reminderOffsetMinutes);

export const remindersAt = (reminders: readonly ScheduleItem[], offset: number): ScheduleItem[] =>
  reminders.filter(({ reminderOffsetMinutes }) => reminderOffsetMinutes === offset);

export const withoutOffset = (reminders: readonly ScheduleItem[], offset: number): ScheduleItem[] =>
  reminders.filter(({ reminderOffsetMinutes }) => reminderOffsetMinutes !== offset);

export const withoutReminder = (reminders: readonly ScheduleItem[], id: string): ScheduleItem[] =>
  reminders.filter((reminder) => reminder.id !== id);

/** Replaces the reminder of the same id, or adds a new one at the end. */
export const withReminder = (reminders: readonly ScheduleItem[], saved: ScheduleItem): ScheduleItem[] =>
  reminders.some(({ id }) => id === saved.id)
    ? reminders.map((reminder) => (reminder.id === saved.id ? saved : reminder))
    : [...reminders, saved];
