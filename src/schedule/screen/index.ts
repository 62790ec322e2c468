export { ScheduleScreen, type ScheduleScreenProps } from './ScheduleScreen';
export { useTabReselect } from './useTabReselect';
