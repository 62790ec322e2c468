export {
  DetailHeading,
  type DetailHeadingProps,
  DetailNote,
  DetailRow,
  type DetailRowProps,
  LinkedText,
  type LinkedTextProps,
  LocationDetailRow,
} from '@/items';
export {
  fallbackDirections,
  type LinkPart,
  type LocationParts,
  linkParts,
  locationParts,
  type RepetitionDetails,
  repetitionDetails,
} from '@/wording';
export { EventDetails, type EventDetailsProps } from './EventDetails';
export { ReminderGroup, type ReminderGroupProps, TimelineOverlapRow } from './ReminderGroup';
