export { AgendaList, type AgendaListProps } from './AgendaList';
export { AgendaRow } from './AgendaRow';
export { ScheduleDayMarker } from './ScheduleDayMarker';
export { ScheduleDayPreview } from './ScheduleDayPreview';
export { AgendaFilterRow, TimelineViewRow } from './ViewSwitchRow';
