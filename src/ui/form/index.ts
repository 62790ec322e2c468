export { AppError, errorText } from './appError';
export { BottomBar, type BottomBarProps } from './BottomBar';
export { DiscardGuard, type DiscardGuardProps } from './DiscardGuard';
export { ErrorLine } from './ErrorLine';
export { BulletCard, type BulletCardProps, PrivacySummary, TeamVisibility, TextLink } from './explanations';
export { FormPage, type FormPageProps } from './FormPage';
export { PasswordField, type PasswordFieldProps } from './PasswordField';
export { type Requirement, Requirements } from './Requirements';
export { useHeldLeave } from './useHeldLeave';
