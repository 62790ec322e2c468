export { CalendarScrim } from './CalendarScrim';
export { useEventDays } from './eventDays';
export { StripCalendarCard, type StripCalendarCardProps } from './StripCalendarCard';
export type { StripGeometry } from './stripCalendarLayout';
export { type StripCalendar, type StripCalendarOptions, useStripCalendar } from './useStripCalendar';
