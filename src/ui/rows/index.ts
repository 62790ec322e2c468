export { ActionRow } from './ActionRow';
export { NavRow } from './NavRow';
export { PageRow, PageRowGroup } from './PageRow';
export { SelectionRing } from './SelectionRing';
