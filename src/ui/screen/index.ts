export { Card } from './Card';
export { ActionBanner, type ActionBannerProps, EmptyState, type EmptyStateProps } from './EmptyState';
export { GuideTarget, type GuideTargetProps } from './GuideTarget';
export { type HeaderForm, headerLayout } from './headerLayout';
export { InfoButton, type InfoButtonProps, InfoSheet, type InfoSheetProps } from './Info';
export { PageStack, type PageStackProps } from './PageStack';
export { HeaderIndicatorContext, ScreenHeader, type ScreenHeaderProps } from './ScreenHeader';
export { Section } from './Section';
export { useToday } from './useToday';
