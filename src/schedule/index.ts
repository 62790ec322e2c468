export { EventDetails, type EventDetailsProps } from './details';
export { HomeScreen } from './home';
export { ScheduleScreen, useTabReselect } from './screen';
