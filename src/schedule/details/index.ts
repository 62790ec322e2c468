export {
  DetailHeading,
  type DetailHeadingProps,
  DetailNote,
  DetailRow,
  type DetailRowProps,
} from './DetailParts';
export { EventDetails, type EventDetailsProps } from './EventDetails';
export { LinkedText, type LinkedTextProps } from './LinkedText';
export { LocationDetailRow } from './LocationDetailRow';
export { ReminderGroup, type ReminderGroupProps, TimelineOverlapRow } from './ReminderGroup';
export { type RepetitionDetails, repetitionDetails } from './repetitionDetails';
export { fallbackDirections, type LinkPart, type LocationParts, linkParts, locationParts } from './textLinks';
