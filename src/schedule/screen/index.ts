export { ScheduleScreen } from './ScheduleScreen';
export { useTabReselect } from './useTabReselect';
