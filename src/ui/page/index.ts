export { Field, FieldLabel, type FieldLabelProps, type FieldProps } from './Field';
export { Page, type PageProps } from './Page';
export { PageHeader, type PageHeaderProps, PanelHeader, type PanelHeaderProps } from './PageHeader';
export { useFirstRows } from './useFirstRows';
