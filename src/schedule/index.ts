export {
  DetailHeading,
  type DetailHeadingProps,
  DetailNote,
  DetailRow,
  type DetailRowProps,
  EventDetails,
  type EventDetailsProps,
  fallbackDirections,
  LinkedText,
  type LinkedTextProps,
  LocationDetailRow,
  type LocationParts,
  linkParts,
  locationParts,
  type RepetitionDetails,
  repetitionDetails,
} from './details';
export {
  currentOccurrence,
  type FollowUp,
  type FollowUpKind,
  followUpKind,
  type SnoozeChoice,
  SnoozeSheet,
  type SnoozeSheetProps,
  type SnoozeTarget,
  snoozeChoices,
  snoozeLabel,
  useFollowUp,
  whenLabel,
} from './followUp';
export { Card, HomeScreen, Section } from './home';
export { type FormKeeper, useChildKeeper, useFormKeeper, useKeptState } from './keeper';
export {
  type CalendarNavigation,
  CalendarNavigationProvider,
  linkedScheduleOccurrence,
  type ScheduleLanding,
  scheduleReferenceOccurrence,
  useCalendarNavigation,
} from './navigation';
export {
  type DeletionSheetProps,
  type EventEditorProps,
  type LinkedCustomerRowProps,
  type ScheduleNeighbours,
  ScheduleNeighboursProvider,
} from './neighbours';
export {
  BrowseCategory,
  BrowseEventCard,
  ItemLead,
  MatchText,
  ReminderDetailRow,
  relatedScheduleOccurrence,
  ScheduleItemRow,
  type ScheduleItemRowProps,
} from './rows';
export { ScheduleScreen, useTabReselect } from './screen';
export {
  type DayArtworkProps,
  type DayBackgroundProps,
  type DraftPreview,
  type EventFormProps,
  type ScreenNeighbours,
  ScreenNeighboursProvider,
} from './screenNeighbours';
export { dateLabel } from './strip';
export { DraftPreviewContext } from './wide/draftPreview';
export {
  agendaMeta,
  browseMessages,
  browseSurface,
  browseTiming,
  eventPresentation,
  eventStartSummary,
  type ItemKind,
  joinMeta,
  type OccurrencePresentation,
  type PresentationOptions,
  reminderLabel,
  repeatText,
  timeText,
  zoneLabel,
} from './wording';
