export { dateLabel } from '@/i18n';
export { DateStrip, type DateStripProps } from './DateStrip';
export { StripDay, StripWeekday } from './StripDay';
export {
  centeredDates,
  inertialStripDays,
  resistStripDrag,
  revealStripDate,
  STRIP_BUFFER_DAYS,
  swipeDays,
} from './stripArithmetic';
