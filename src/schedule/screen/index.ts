export { AddFlow, type AddFlowProps } from './AddFlow';
export { FloatingScheduleAction, type FloatingScheduleActionProps } from './FloatingScheduleAction';
export { ScheduleScreen, type ScheduleScreenProps } from './ScheduleScreen';
export { useTabReselect } from './useTabReselect';
