export { ScheduleSearch } from './ScheduleSearch';
export { SearchResultRow } from './SearchResultRow';
