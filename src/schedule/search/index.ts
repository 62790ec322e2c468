export { ScheduleSearch, type ScheduleSearchProps } from './ScheduleSearch';
export { SearchResultRow, type SearchResultRowProps } from './SearchResultRow';
