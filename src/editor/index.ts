export { CategoryPackCard, type CategoryPackCardProps } from './categories/CategoryPackCard';
export { CategorySettings } from './categories/CategorySettings';
export { CategoryTag } from './categories/CategoryTag';
export { PillChoice, type PillChoiceProps } from './choices/PillChoice';
export {
  DeletionConfirmationContent,
  DeletionEmphasis,
  DeletionNameList,
  DeletionParagraph,
} from './deletion/DeletionContent';
export { type DayDeletionLink, dayDeletionLink } from './deletion/deletionImpact';
export { DayDeletionConsequence } from './deletion/ScheduleDeletionConsequences';
export { ScheduleDeletionSheet, type ScheduleDeletionSheetProps } from './deletion/ScheduleDeletionSheet';
export {
  DateSelection,
  TimeSelection,
  TimeZoneSelection,
} from './fields';
export { EventForm, type EventFormHandle, type EventFormProps } from './form/EventForm';
export { FormPart } from './form/FormPart';
export { SwitchRow } from './form/SwitchRow';
export { ManageSchedule } from './manage/ManageSchedule';
export { type LinkedReminderEffect, linkedReminderEffects, targetInstances } from './manage/operationTargets';
export { EventEditor, type EventEditorProps } from './sheet/EventEditor';
