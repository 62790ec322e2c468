export { ScheduleTimeline, type ScheduleTimelineProps } from './ScheduleTimeline';
export { type WeekHeader, WIDE_LABEL_HEIGHT } from './TimelineHeader';
