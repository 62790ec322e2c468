export { ScheduleTimeline } from './ScheduleTimeline';
export { type WeekHeader, WIDE_LABEL_HEIGHT } from './TimelineHeader';
