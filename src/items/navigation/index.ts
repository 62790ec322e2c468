export {
  type CalendarNavigation,
  CalendarNavigationProvider,
  useCalendarNavigation,
} from './CalendarNavigationProvider';
export {
  type DetailRequest,
  type Holder,
  type ScheduleFocus,
  type ScheduleLanding,
  type ScrollRequest,
  write,
} from './navigationStore';
export {
  linkedScheduleOccurrence,
  scheduleFocusOffset,
  scheduleReferenceOccurrence,
} from './occurrenceLookup';
