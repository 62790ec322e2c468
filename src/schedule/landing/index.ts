export { type LandingAnchor, landingAnchor } from './landingAnchor';
export {
  type LandingChange,
  type LandingChanges,
  landingBefore,
  landingChanges,
  mergeLandingChanges,
} from './landingChanges';
export { landingDates, reminderDays, repeatDatesNear, SPANS_BEFORE_END } from './landingDates';
export {
  LANDING_LIMIT,
  LANDING_STAGGER,
  type LandingCard,
  type LandingPlan,
  type LandingSlot,
  landingOpensAllDay,
  landingPlan,
  landingScroll,
  slotsFor,
} from './landingPlan';
