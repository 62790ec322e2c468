export { EventDetails } from './details/EventDetails';
export { HomeScreen } from './home';
export { ScheduleScreen, useTabReselect } from './screen';
