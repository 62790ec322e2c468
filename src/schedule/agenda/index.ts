export { AgendaList, type AgendaListProps } from './AgendaList';
export { AgendaCompactRow, AgendaHighlight, AgendaRow } from './AgendaRow';
export { ScheduleDayMarker, type ScheduleDayMarkerProps } from './ScheduleDayMarker';
export { ScheduleDayPreview, type ScheduleDayPreviewProps } from './ScheduleDayPreview';
export {
  AGENDA_FILTER_ROW,
  AgendaFilterRow,
  type AgendaFilterRowProps,
  TimelineViewRow,
  ViewSwitchRow,
} from './ViewSwitchRow';
