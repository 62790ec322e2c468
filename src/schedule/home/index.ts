export { Card } from './Card';
export { HomeScreen } from './HomeScreen';
export {
  type HomeCustomer,
  type HomePlan,
  homePlan,
  QUIET_DAYS,
  type QuietCustomer,
} from './homePlan';
export { Section } from './Section';
export { TaskRow, type TaskRowProps } from './TaskRow';
