export { ActionRow, type ActionRowProps } from './ActionRow';
export { NavRow, type NavRowProps } from './NavRow';
export { PageRow, PageRowGroup, type PageRowProps } from './PageRow';
export { SelectionRing, type SelectionRingProps } from './SelectionRing';
