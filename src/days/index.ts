export { DaysScreen } from './screen/DaysScreen';
