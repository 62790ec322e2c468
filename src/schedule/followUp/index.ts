export { currentOccurrence } from './currentOccurrence';
export { type FollowUpKind, followUpKind } from './followUpKind';
export { SnoozeSheet, type SnoozeSheetProps } from './SnoozeSheet';
export { type SnoozeChoice, type SnoozeTarget, snoozeChoices, snoozeLabel, whenLabel } from './snoozeChoices';
export { type FollowUp, useFollowUp } from './useFollowUp';
