export { BroughtIntoView } from './BroughtIntoView';
export { Field, FieldLabel, type FieldProps } from './Field';
export { Page } from './Page';
export { PageHeader, type PageHeaderProps, PanelHeader } from './PageHeader';
export { useFirstRows } from './useFirstRows';
