import { formatDay } from './formats';

/** The label of a date key, such as "3月9日周一". */
export const dateLabel = (key: string, options: Intl.DateTimeFormatOptions): string =>
  formatDay(key, options);
