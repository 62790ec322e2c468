/*
 * Builds a small demo schedule for the day before a date, the date itself and the day after.
 * `sample` fills in what the items have in common and derives the rest from a short tuple of
 * start, duration and category.
 */
import { addDays, type DateKey, type ScheduleItem } from '@/core';
import { t } from '@/i18n';

/**
 * Minutes count from midnight: 840 with a duration of 90 runs from 14:00 to 15:30, and 0 with 1440
 * is a whole day.
 */
type SampleTime = readonly [startMinute: number, duration: number, categoryId: string | null];

const sample = (
  id: string,
  date: DateKey,
  title: string,
  [startMinute, duration, categoryId]: SampleTime,
): ScheduleItem => {
  // An item without a category becomes a reminder, due at its time (0); the others are events with
  // a reminder value of 10.
  const isReminder = categoryId === null;
  return {
    id,
    title,
    location: '',
    date,
    startMinute,
    duration,
    itemType: isReminder ? 'reminder' : 'event',
    categoryId,
    allDay: duration === 1440,
    repeat: { frequency: 'none' },
    reminders: [isReminder ? 0 : 10],
  };
};

/** Items that show what a schedule may hold, around a date. */
export const sampleEvents = (date: DateKey): ScheduleItem[] => {
  const before = addDays(date, -1);
  const after = addDays(date, 1);
  return [
    sample('y-history', before, t('sample.history'), [600, 60, 'class']),
    sample('y-study', before, t('sample.seminar'), [840, 90, 'meeting']),
    sample('t-email', date, t('sample.checkEmail'), [510, 1, null]),
    sample('t-email2', date, t('sample.takeVitamins'), [510, 1, null]),
    sample('t-email3', date, t('sample.waterPlants'), [510, 1, null]),
    sample('t-math', date, t('sample.algebra'), [540, 60, 'class']),
    sample('t-lunch', date, t('sample.lunch'), [720, 60, 'personal']),
    sample('t-cs', date, t('sample.study'), [900, 120, 'personal']),
    sample('n-bio', after, t('sample.biology'), [600, 90, 'exam']),
    sample('n-team', after, t('sample.coffee'), [930, 45, 'meeting']),
    sample('n-allday', after, t('sample.assignmentDue'), [0, 1440, 'class']),
  ];
};
