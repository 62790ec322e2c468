export { compareShownDays } from './compareShownDays';
export { landingAnchor } from './landingAnchor';
export {
  type LandingChanges,
  landingBefore,
  landingChanges,
  mergeLandingChanges,
} from './landingChanges';
export {
  LANDING_LIMIT,
  type LandingCard,
  type LandingPlan,
  type LandingSlot,
  landingOpensAllDay,
  landingPlan,
  landingScroll,
} from './landingPlan';
