export { CalendarScrim } from './CalendarScrim';
export { useEventDays } from './eventDays';
export { StripCalendarCard } from './StripCalendarCard';
export { type StripCalendar, useStripCalendar } from './useStripCalendar';
