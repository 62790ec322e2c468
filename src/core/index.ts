export {
  candidateToEvent,
  explicitSupplement,
  operationFromCandidate,
  targetDefinition,
} from './assistantCandidates';
export { applyAssistantChanges, reviewedAssistantDays } from './assistantChanges';
export { configureCalendarText, monthName, weekdayName, weekdayNames } from './calendarText';
export { isCompletable, OVERDUE_DAYS, overdueOccurrences, setDone, snoozeOccurrence } from './completion';
export {
  calendarAge,
  dayCount,
  dayCountAt,
  matterDayCount,
  matterDayDate,
  matterDayMilestones,
  matterDaysOnDate,
  sortMatterDays,
} from './countDays';
export {
  addDays,
  configureClockLocale,
  dateKey,
  dayDifference,
  formatMinute,
  isDateKey,
  MAX_EVENT_DURATION,
  parseDateKey,
  weekDates,
} from './dateKeys';
export { layoutEvents } from './dayLayout';
export { conflictingExceptions, deleteScheduleItem, updateScheduleItem } from './edits';
export { durationBetweenTimes, endMinute, overlaps, validateEvent } from './items';
export { isKnownZone } from './knownZones';
export { instantReminderTiming, linkedOccurrencesForDate, reminderTiming } from './linkedReminders';
export {
  changeMatterDays,
  dayBackgrounds,
  dayDecorations,
  dayIcons,
  dayUnits,
  readMatterDays,
} from './matterDayRecord';
export { migrateSchedulePatterns } from './migration';
export { notificationPlan } from './notificationPlan';
export { occurrenceKeyDate, scheduleKey, shiftOccurrenceKey, withinRepeatWindow } from './occurrenceKeys';
export { displayOccurrencesForDate, occurrencesForDate } from './occurrences';
export {
  applyOperationPlan,
  normalizeDeletionTargets,
  overlappingTargets,
  reviewedDefinitions,
} from './operationPlans';
export { validateSchedulePatterns } from './patternValidation';
export {
  normalizeRepeat,
  repeatCount,
  repeatDates,
  repeatMatches,
  repeatOrdinal,
  repeatTiming,
  validateRepeat,
} from './repeatRules';
export { repeatSummary } from './repeatSummary';
export { scheduleConflicts } from './scheduleConflicts';
export {
  linkedReminderRepeat,
  nextRepeatInstances,
  repeatInstancesOn,
  scheduleRepeat,
} from './schedulePatterns';
export { followingBranchId, followingConflicts, followingMutation } from './seriesSplit';
export { slotLabel } from './slotLabel';
export { executionFingerprint, scheduleSnapshotFingerprint, stableStringify } from './stableText';
export type * from './types';
export {
  dateHeading,
  eventEnd,
  occupiedInterval,
  rangeDuration,
  wallTimeToInstant,
  zonedClock,
} from './zonedTime';
