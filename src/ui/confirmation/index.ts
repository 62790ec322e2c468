export { ConfirmationActions, type ConfirmationActionsProps } from './ConfirmationActions';
export { ConfirmationSheet } from './ConfirmationSheet';
export { ConfirmationText } from './ConfirmationText';
