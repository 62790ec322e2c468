export { BrowseCategory, BrowseEventCard, type BrowseEventCardProps } from './BrowseEventCard';
export { EventDot, ItemLead, reminderIcon } from './ItemLead';
export { MatchText, type MatchTextProps } from './MatchText';
export { LinkedItemRow, ReminderDetailRow, type ReminderDetailRowProps } from './ReminderDetailRow';
export { relatedScheduleOccurrence } from './relatedScheduleOccurrence';
export { ScheduleItemCompactRow, ScheduleItemRow, type ScheduleItemRowProps } from './ScheduleItemRow';
export { useReminderParent } from './useReminderParent';
