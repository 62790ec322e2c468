export { BlockFace, type BlockFaceProps } from './BlockFace';
export { FocusRing } from './FocusRing';
export { blockHeight, HOUR_HEIGHT, layoutReminders, type ReminderPlacement } from './hourGrid';
export { ReminderMarker, type ReminderMarkerProps } from './ReminderMarker';
export { ScheduleTimeline, type ScheduleTimelineProps } from './ScheduleTimeline';
export { DIMMED_OPACITY, TimelineDay, type TimelineDayProps } from './TimelineDay';
export { type WeekHeader, WIDE_LABEL_HEIGHT } from './TimelineHeader';
